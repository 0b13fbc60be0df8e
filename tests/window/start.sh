# The game shows its loading screen and then a world with the tools. Its log must contain no error.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
wait_until 20 shows_colours 10
wait_until 20 logged "\[LoadingProcessor\] Done"
wait_until 5 shows_colours 60
! logged "\[\(ERR\|FTL\)\]"
