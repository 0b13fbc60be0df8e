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
    [ $code = 0 ] || tail -n 20 "$folder"/data/log/* 2>/dev/null || true
    rm -rf "$folder"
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

# wait_until SECONDS COMMAND...: repeats the command until it succeeds
wait_until() {
    local end=$((SECONDS + $1))
    shift
    until "$@"; do
        if [ $SECONDS -ge $end ]; then echo "Waited in vain for: $*" >&2; return 1; fi
        sleep 0.1
    done
}

look() { import -window root "$folder/look.png"; }

# shows_colours LEAST: whether the screen shows at least this many colours
shows_colours() { look && [ "$(identify -format %k "$folder/look.png")" -ge "$1" ]; }

logged() { grep -q "$1" "$folder"/data/log/* 2>/dev/null; }

click() { xdotool mousemove "$1" "$2" sleep 0.1 mousedown 1 sleep 0.1 mouseup 1 sleep 0.2; }

# stroke FROM_X FROM_Y TO_X TO_Y: draws a line with the button held down
stroke() {
    xdotool mousemove "$1" "$2" sleep 0.1 mousedown 1
    for step in 1 2 3 4 5 6 7 8 9 10; do xdotool mousemove $(($1 + ($3 - $1) * step / 10)) $(($2 + ($4 - $2) * step / 10)) sleep 0.05; done
    xdotool mouseup 1
}
