using Loom.Drawing;

namespace Tilewake.Outside;

public interface IColorsDatabase
{
    Color DefaultColor { get; }
    Color PlagueColor { get; }
    Color DamageColor { get; }
    Color DeathColor { get; }

    /// <summary>The ground under a fire glows in something between this and the next.</summary>
    Color Fire1Color { get; }
    Color Fire2Color { get; }
}

public interface IMaterialDatabase
{
    Material Get(string name);
}
