// Looks whether the ground is painted as it should be; tests/window/ground.sh calls it with the folder of the shaders. Returns the number
// of faults.
using Loom.Drawing;
using Loom.Raylib;

using var host = new RaylibHost("Loom.Painter", 800, 520) { PicturesPerSecond = 0 };
return Pieces.Check(host, args[0]) + Changes.Check(host, args[0]) + Plants.Check(host, args[0]) + Truth.Check(host, args[0])
    + Rocks.Check(host, args[0]);
