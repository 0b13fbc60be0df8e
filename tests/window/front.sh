# While another program has the keyboard, a click on the map only brings the game to the front, also without a window manager. The next
# click counts. With a window manager the game fills a small screen, and when it is made smaller its title can be taken.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
wait_until logged "\[LoadingProcessor\] Done"
wait_until shows_world
click() { xdotool mousemove "$1" "$2" sleep 0.1 mousedown 1 sleep 0.1 mouseup 1; }
uses() { cat "$folder"/data/log/* | grep -c "game.tool.mode" || true; }
counts() { [ "$(uses)" = "$1" ]; }

click 356 612
wait_until logged "{Unit=Pig}"
click 640 300
wait_until counts 1

display -title other xc:red[100x100] &
other=$!
# Only a window that is visible can take the keyboard
is_open() { xdotool search --onlyvisible --name '^other$' >"$folder/other"; }
wait_until is_open
xdotool windowfocus "$(cat "$folder/other")" sleep 0.5
click 600 300
sleep 1
counts 1
click 640 340
wait_until counts 2
kill "$other"

kill "$game"
wait "$game"
openbox >/dev/null 2>&1 &
manager=$!
rm -r "$folder/data/log"
start_game
wait_until logged "\[LoadingProcessor\] Done"
window=$(xdotool search --name Tilewake | tail -n 1)
place() { xdotool getwindowgeometry "$window"; }
full=$(place)
xdotool mousemove 640 8 sleep 0.1 click --repeat 2 --delay 60 1
is_smaller() { [ "$(place)" != "$full" ]; }
wait_until is_smaller
before=$(place)
xdotool mousemove --window "$window" 400 -10 sleep 0.1 mousedown 1 sleep 0.1 mousemove_relative 20 20 sleep 0.1 mousemove_relative 20 20 \
    mouseup 1
moved() { [ "$(place)" != "$before" ]; }
wait_until moved
kill "$manager"
! logged "\[\(ERR\|FTL\)\]"
