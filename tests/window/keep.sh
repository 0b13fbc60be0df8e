# The game is ended right after its start, and the next start loads the same world. A second game in the same folder says that it is in use.
. "$(dirname "$0")/../window.sh"
open_screen
times() { cat "$folder"/data/log/* 2>/dev/null | grep -c "$1"; }
ready() { [ "$(times "\[LoadingProcessor\] Done")" = "$1" ]; }
start_game
wait_until ready 1

dotnet "$program" --data "$folder/data" >"$folder/second" 2>&1 &
second=$!
wait_until grep -qs "is in use" "$folder/second"
kill "$second"
wait "$second"

kill "$game"
wait "$game"
start_game
wait_until ready 2
[ "$(times "A new world is ready")" = 1 ]
! logged "\[\(ERR\|FTL\)\]"
