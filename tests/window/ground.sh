# Checks that each piece of the ground is painted as if its shader knew everything, that each tile shows what it is, and that changed tiles
# look as after a restart.
. "$(dirname "$0")/../window.sh"
open_screen
dotnet "$(dirname "$0")/../Loom.Painter/bin/Release/net10.0/Loom.Painter.dll" "$(dirname "$0")/../../assets/shaders"
