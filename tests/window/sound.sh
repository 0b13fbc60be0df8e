# A game that starts without a loudspeaker finds one that comes later, and it ends although the sound server has ended first.
. "$(dirname "$0")/../window.sh"
unset PULSE_SERVER
export XDG_RUNTIME_DIR="$folder" ALSA_CONFIG_PATH=/dev/null
open_screen
start_game
wait_until logged "No loudspeaker was found"

# If the check fails, the server ends by itself soon after the game
HOME="$folder" pulseaudio -n --daemonize=no -L "module-native-protocol-unix auth-anonymous=1" -L module-null-sink >/dev/null 2>&1 &
server=$!
plays() { pactl list short sink-inputs 2>/dev/null | grep -q .; }
wait_until plays
wait_until logged "\[LoadingProcessor\] Done"

kill -9 "$server"
kill "$game"
(sleep 60; kill -9 "$game") >/dev/null 2>&1 &
guard=$!
wait "$game"
kill "$guard"
! logged "\[\(ERR\|FTL\)\]"
