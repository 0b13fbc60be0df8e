# The game starts in a window, shows its loading screen and then a world with the tools before it; no error is in its log.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
wait_until 20 shows_colours 10
wait_until 20 logged "\[LoadingProcessor\] Done"
wait_until 5 shows_colours 60
! logged "\[\(ERR\|FTL\)\]"
