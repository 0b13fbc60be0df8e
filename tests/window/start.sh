# The game starts in a window and draws its loading screen, and no error is in its log.
. "$(dirname "$0")/../window.sh"
open_screen
start_game
wait_until 20 shows_colours 10
wait_until 20 logged "\[LoadingProcessor\] Done"
! logged "\[\(ERR\|FTL\)\]"
