using Tilewake.World;

namespace Tilewake.Presentation;

/// <summary>Puts the camera over the middle of each new world.</summary>
public sealed class CameraStartSystem(IMap map, ISceneCamera camera) : IInitializeSystem
{
    public void Initialize()
    {
        camera.Position = map.Rect.center;
        camera.Size = SceneCamera.StartSize;
    }
}
