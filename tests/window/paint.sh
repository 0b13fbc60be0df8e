# Draws sand and then rock on the map with a real pointer, and checks that there is rock.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
wait_until 20 logged "\[LoadingProcessor\] Done"
sleep 0.5

rock() { look && convert "$folder/look.png" -crop 300x60+500+270 -depth 8 txt:- | grep -ciE '#(64687F|414159|8D93A6)'; }

# The landscape tab, by a click that is over, with the pointer elsewhere, before the game looks at the mouse
xdotool mousemove 300 553 sleep 0.1
kill -STOP "$game"
xdotool click 1 mousemove 640 300
kill -CONT "$game"
sleep 0.2
click 468 665       # sand first, whatever the ground is
click 268 675       # draw mode
stroke 520 300 780 300
sleep 0.8
before=$(rock) || true
click 580 665       # rock
click 268 675
stroke 520 300 780 300
sleep 0.8
after=$(rock)
echo "rock pixels: $before before, $after after"
[ "$after" -gt $((before + 5000)) ]
! logged "\[\(ERR\|FTL\)\]"
