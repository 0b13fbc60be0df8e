# While the world can't be saved, closing the window only asks, even by a double click. Closing it again ends the game. Once there is room
# again, closing it ends the game at once, and the backup is an older world.
. "$(dirname "$0")/../window.sh"
# A folder with the name of the temporary file makes writing fail
mkdir "$folder/data/auto_wdf.tmp"
open_screen
openbox >/dev/null 2>&1 &
manager=$!
has_keyboard() { [ "$(xdotool getactivewindow getwindowname 2>/dev/null)" = Tilewake ]; }
failures() { cat "$folder"/data/log/* 2>/dev/null | grep -c "could not be written" || true; }
has_failed() { [ "$(failures)" -gt "$1" ]; }
gone() { ! kill -0 "$game" 2>/dev/null; }
# While the question is new the game ignores a second close, and a slow machine may show it late
closes() { xdotool key alt+F4 sleep 2; gone; }

start_game
wait_until logged "\[LoadingProcessor\] Done"
wait_until has_failed 0
wait_until has_keyboard
before=$(failures)
xdotool key --repeat 2 --delay 100 alt+F4
wait_until has_failed "$before"
sleep 1
kill -0 "$game"
wait_until closes

rmdir "$folder/data/auto_wdf.tmp"
start_game
saved() { [ -f "$folder/data/auto_wdf.bak" ]; }
wait_until saved
wait_until has_keyboard
xdotool key alt+F4
wait_until gone
kill "$manager"
! cmp -s "$folder/data/auto_wdf" "$folder/data/auto_wdf.bak"
