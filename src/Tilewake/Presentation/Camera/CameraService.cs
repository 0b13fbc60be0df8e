using Loom.Motion;
using Tilewake.Frame;
using Tilewake.World;

namespace Tilewake.Presentation;

public interface ICameraSettingDatabase
{
    float MinCameraSize { get; }

    /// <summary>The largest size on a small map; a large map allows half its height.</summary>
    float MaxCameraSize { get; }
    float CameraScalingSpeed { get; }

    /// <summary>The farther away the camera is, the larger are the steps of its zoom.</summary>
    float GetScrollSensitivity(float size);
}

public sealed record CameraTable(float MinCameraSize, float MaxCameraSize, float CameraScalingSpeed, float SensitivitySize)
    : ICameraSettingDatabase, ITable
{
    public float GetScrollSensitivity(float size) => size / SensitivitySize;

    public void Check(TableCheck check)
    {
        check.That(MinCameraSize >= 1 && MaxCameraSize > MinCameraSize, "minCameraSize", "must be at least 1 and below maxCameraSize");
        check.That(SensitivitySize > 0, "sensitivitySize", "must be greater than 0");
    }
}

public interface ICameraService
{
    /// <summary>Whether the player is moving the map at the moment.</summary>
    bool IsProcessMove { get; }

    void StartMoveCamera(Vector2 screenPoint);

    /// <summary>
    /// Moves the camera so that the point of the map where the pan began is under the finger again. Does nothing when no pan is under way.
    /// </summary>
    void MoveCamera(Vector2 screenPoint);

    void StopMoveCamera();

    /// <summary>Farther away with a positive number, closer with a negative one.</summary>
    void CameraZoom(float velocity);

    /// <summary>Zooms by steps of the wheel towards the point under the pointer, each time far enough to be visible.</summary>
    void ZoomTowards(Vector2 screenPoint, float steps);
}

public sealed class CameraService(IMap map, ISceneCamera camera, ICameraSettingDatabase settings) : ICameraService
{
    const float WheelVelocity = 90;

    Vector2 startMovePoint;

    public bool IsProcessMove { get; private set; }

    float MaxSize => Math.Max(settings.MaxCameraSize, map.Rect.height / 2);

    public void StartMoveCamera(Vector2 screenPoint)
    {
        IsProcessMove = true;
        startMovePoint = camera.ScreenToWorldPoint(screenPoint);
    }

    public void MoveCamera(Vector2 screenPoint)
    {
        if (!IsProcessMove) return;
        camera.Translate(camera.ScreenToWorldPoint(screenPoint) - startMovePoint);
        Clamp();
    }

    void Clamp() => camera.Position = Vector2.Clamp(camera.Position, map.Rect.position, map.Rect.position + map.Rect.size);

    public void StopMoveCamera() => IsProcessMove = false;

    public void CameraZoom(float velocity) =>
        camera.Size = Math.Clamp(settings.CameraScalingSpeed * velocity * settings.GetScrollSensitivity(camera.Size) + camera.Size,
            settings.MinCameraSize, MaxSize);

    public void ZoomTowards(Vector2 screenPoint, float steps)
    {
        // One step after the other, since a step is larger when the camera is farther away
        for (int i = 0; i < Math.Abs(steps); i++) ZoomTowards(screenPoint, Math.Sign(steps));
    }

    void ZoomTowards(Vector2 screenPoint, int step)
    {
        var under = camera.ScreenToWorldPoint(screenPoint);
        float scale = camera.PixelsPerTile, size;
        do
        {
            size = camera.Size;
            CameraZoom(-step * WheelVelocity);
        }
        while (camera.PixelsPerTile == scale && camera.Size != size);
        camera.Translate(camera.ScreenToWorldPoint(screenPoint) - under);
        Clamp();
    }
}

public interface ICameraShakeService
{
    /// <param name="amplitude">In tiles.</param>
    /// <param name="vibratio">Number of swings.</param>
    void Shake(float amplitude, float duration, int vibratio);
}

public sealed class CameraShakeService(ISceneCamera camera, Tweens tweens) : ICameraShakeService
{
    Tween shaking;

    public void Shake(float amplitude, float duration, int vibratio)
    {
        shaking.Kill();
        shaking = tweens.Shake(Vector2.Zero, 1, duration, swing => camera.Shake = swing * Math.Min(amplitude, camera.FarthestShake),
            vibratio);
    }
}
