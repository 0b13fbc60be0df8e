# Draws sand and then rock on the map with a real pointer, and checks that there is rock.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
wait_until logged "\[LoadingProcessor\] Done"
wait_until shows_world

click() { xdotool mousemove "$1" "$2" sleep 0.1 mousedown 1 sleep 0.1 mouseup 1; }

# The landscape tab, by a click that is over, with the pointer elsewhere, before the game looks at the mouse
xdotool mousemove 300 553 sleep 0.1
kill -STOP "$game"
xdotool click 1 mousemove 640 300
kill -CONT "$game"
wait_until logged "category=Landscape"

taken() { grep -oh "{Landscape=.*}" "$folder"/data/log/*; }
# take TOOL: clicks on one tool after the other until it is this one, since each new tool moves those behind it
take() {
    local count
    for x in {356..1028..56}; do
        for y in 612 665; do
            count=$(taken | wc -l) || true
            click $x $y
            another() { [ "$(taken | wc -l)" -gt "$count" ]; }
            wait_until another
            [ "$(taken | tail -n 1)" != "{Landscape=$1}" ] || return 0
        done
    done
    return 1
}

# Draws a line with the button held down, and counts the grey pixels there: of all kinds of ground only rock has so many
draw() {
    xdotool mousemove 520 300 sleep 0.1 mousedown 1
    for x in {546..780..26}; do xdotool mousemove "$x" 300 sleep 0.05; done
    xdotool mouseup 1 sleep 0.5
    look
    # The second channel of HSL is the saturation
    rock=$(convert "$folder/look.png" -crop 300x60+500+270 +repage -colorspace HSL -channel G -separate +channel \
        -threshold 20% -negate -format '%[fx:round(mean*w*h)]' info:)
}
draws_sand() { draw && [ "$rock" -lt 1000 ]; }
draws_rock() { draw && [ "$rock" -gt 6000 ]; }

take Sand
click 268 675       # draw mode
wait_until draws_sand
take Rock
click 268 675
wait_until draws_rock

# Without the draw mode the map is moved. What was painted before goes with it, and doesn't turn white
click 268 675
xdotool mousemove 300 200 sleep 0.1 mousedown 1
for y in {210..320..10}; do xdotool mousemove 300 "$y" sleep 0.05; done
xdotool sleep 0.3 mouseup 1 sleep 1
look
white=$(convert "$folder/look.png" -crop 300x60+500+390 -depth 8 txt:- | grep -c '#FFFDF0') || true
[ "$white" -lt 6000 ]
! logged "\[\(ERR\|FTL\)\]"
