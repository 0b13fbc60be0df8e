# Sourced by other scripts: opens a virtual screen of 1280 x 720 for the programs started next; Xvfb also gets the given options.
# The caller must close it: kill "$screen"
open_screen() {
    local number
    number=$(mktemp)
    # Without -noreset the screen restarts when its last program leaves, such as one that takes a picture.
    # It refuses a game that starts just then
    Xvfb -noreset -displayfd 3 -screen 0 1280x720x24 "$@" 3>"$number" >/dev/null 2>&1 &
    screen=$!
    until [ -s "$number" ]; do
        kill -0 "$screen" || { echo "No virtual screen could be opened" >&2; return 1; }
        sleep 0.1
    done
    export DISPLAY=":$(cat "$number")"
    rm "$number"
}
