# The world goes on while the player holds the window by its title. Wine only draws titles in a desktop of its own.
. "$(dirname "$0")/../../window.sh"
open_screen -screen 0 1600x900x24
wine explorer /desktop=held,1600x900 src/Tilewake.Desktop/bin/Release/net10.0/win-x64/publish/Tilewake.exe --data "Z:$folder/data" \
    >"$folder/output" 2>&1 &
game=$!
wait_until logged "\[LoadingProcessor\] Done"
window=$(xdotool search --name Tilewake)
place() { xdotool getwindowgeometry "$window"; }
before=$(place)
xdotool mousemove --window "$window" 600 12 mousedown 1 sleep 1 mousemove_relative 20 20
moved() { [ "$(place)" != "$before" ]; }
wait_until moved
saved() { [ "$folder/data/auto_wdf" -nt "$folder/held" ]; }
# The first save may have begun before
for save in 1 2; do
    touch "$folder/held"
    wait_until saved
done
! logged "\[\(ERR\|FTL\)\]"
