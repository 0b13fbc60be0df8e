# A minimised game still saves its world, and ends when the system asks it to.
. "$(dirname "$0")/../window.sh"
open_screen
openbox >/dev/null 2>&1 &
manager=$!
start_game
wait_until logged "\[LoadingProcessor\] Done"
minimise() { xdotool search --name Tilewake windowminimize && ! xdotool search --onlyvisible --name Tilewake; }
wait_until minimise
sleep 1
touch "$folder/minimised"
saved() { [ "$folder/data/auto_wdf" -nt "$folder/minimised" ]; }
wait_until saved
kill "$game"
gone() { ! kill -0 "$game" 2>/dev/null; }
wait_until gone
kill "$manager"
! logged "\[\(ERR\|FTL\)\]"
