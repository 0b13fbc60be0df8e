# Sourced by the window checks: starts the real program on a virtual screen and checks what it shows.
set -euo pipefail
. "$(dirname "${BASH_SOURCE[0]}")/../tools/screen.sh"
folder=$(mktemp -d)
program="$(dirname "${BASH_SOURCE[0]}")/../src/Tilewake.Desktop/bin/Release/net10.0/Tilewake.Desktop.dll"

finish() {
    local code=$?
    [ -z "${game:-}" ] || kill "$game" 2>/dev/null || true
    [ -z "${screen:-}" ] || kill "$screen" 2>/dev/null || true
    wait 2>/dev/null || true
    # The first error and its stack trace, or what the game logged last
    [ $code = 0 ] || grep -h -m 1 -A 20 "\[\(ERR\|FTL\)\]" "$folder"/data/log/* 2>/dev/null ||
        tail -n 20 "$folder"/data/log/* 2>/dev/null || true
    rm -rf "$folder"
    # As a test program says it
    echo "Total: 1, Errors: 0, Failed: $((code != 0))"
    exit $code
}
trap finish EXIT

# The tutorial counts as completed
mkdir "$folder/data"
echo {} >"$folder/data/tutorial"

start_game() {
    dotnet "$program" --data "$folder/data" "$@" >"$folder/output" 2>&1 &
    game=$!
}

# wait_until COMMAND...: repeats the command until it succeeds. A busy machine may need long, but a game that has ended changes no more
wait_until() {
    local end=$((SECONDS + 600)) running=true
    until "$@"; do
        if [ $SECONDS -ge $end ] || ! $running; then echo "Waited in vain for: $*" >&2; return 1; fi
        kill -0 "$game" 2>/dev/null || running=false
        sleep 0.1
    done
}

look() { import -window root "$folder/look.png"; }

# shows_colours LEAST: whether the screen shows at least this many colours
shows_colours() { look && [ "$(identify -format %k "$folder/look.png")" -ge "$1" ]; }
shows_world() { shows_colours 60; }

logged() { grep -q "$1" "$folder"/data/log/* 2>/dev/null; }
