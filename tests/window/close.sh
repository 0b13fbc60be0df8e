# While the world can't be saved, closing the window only asks, even by a double click. Whoever closes it again ends the game.
. "$(dirname "$0")/../window.sh"
# A folder with the name of the temporary file makes writing fail
mkdir "$folder/data/auto_wdf.tmp"
open_screen
openbox >/dev/null 2>&1 &
manager=$!
start_game
wait_until logged "\[LoadingProcessor\] Done"
wait_until logged "could not be written"
xdotool sleep 1 key --repeat 2 --delay 100 alt+F4 sleep 3
kill -0 "$game"
xdotool key alt+F4
gone() { ! kill -0 "$game" 2>/dev/null; }
wait_until gone
kill "$manager"
