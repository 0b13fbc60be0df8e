# The game shows its loading screen and then a world with the tools. Its log must contain no error.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
wait_until shows_colours 10
wait_until logged "\[LoadingProcessor\] Done"
wait_until shows_world
! logged "\[\(ERR\|FTL\)\]"
