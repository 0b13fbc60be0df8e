# The game shows its loading screen and then a world with the tools. Its log must contain no error.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
# shows_colours LEAST: whether the screen shows at least this many colours
shows_colours() { look && [ "$(identify -format %k "$folder/look.png")" -ge "$1" ]; }
wait_until shows_colours 10
wait_until logged "\[LoadingProcessor\] Done"
wait_until shows_colours 60
! logged "\[\(ERR\|FTL\)\]"
