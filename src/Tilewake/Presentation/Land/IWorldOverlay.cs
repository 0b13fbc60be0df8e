using Loom.Drawing;

namespace Tilewake.Presentation;

/// <summary>Drawn over the finished picture of the world, below its signs.</summary>
public interface IWorldOverlay
{
    void Draw(ICanvas canvas);
}
