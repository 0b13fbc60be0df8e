# Checks that each piece of the ground is painted as if its shader knew everything.
. "$(dirname "$0")/../window.sh"
open_screen
dotnet "$(dirname "$0")/../Loom.Painter/bin/Release/net10.0/Loom.Painter.dll" "$(dirname "$0")/../../assets/shaders"
