using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Every world is first seen from above its middle.</summary>
public sealed class CameraStartSystem(IMap map, ISceneCamera camera) : IInitializeSystem
{
    const float StartSize = 25;

    public void Initialize() => (camera.Position, camera.Size) = (map.Rect.center, StartSize);
}
