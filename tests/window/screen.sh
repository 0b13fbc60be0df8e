# If the screen can't be opened, the game says so before it ends with an error.
. "$(dirname "$0")/../window.sh"
DISPLAY=:9999 dotnet "$program" --data "$folder/data" >"$folder/output" 2>&1 && exit 1
grep -q "The screen :9999 cannot be opened" "$folder/output"

# So it does on a screen without OpenGL
open_screen -extension GLX
dotnet "$program" --data "$folder/data" >"$folder/output" 2>&1 && exit 1
grep -q "The window could not be opened" "$folder/output"
