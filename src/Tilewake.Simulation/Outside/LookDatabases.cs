/*
 * Hands out fixed colours as properties and materials by name, wherever they are kept.
 */
using Loom.Drawing;

namespace Tilewake.Outside;

public interface IColorsDatabase
{
    Color DefaultColor { get; }
    Color PlagueColor { get; }
    Color DamageColor { get; }
    Color DeathColor { get; }
}

public interface IMaterialDatabase
{
    Material Get(string name);
}
