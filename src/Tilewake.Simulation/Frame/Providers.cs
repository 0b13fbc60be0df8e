namespace Tilewake.Frame;

public interface ITimeProvider
{
    /// <summary>Seconds of game time since the present world started. They stand still or go by more slowly with the time scale.</summary>
    float Time { get; }
    float UnscaledTime { get; }
    float DeltaTime { get; }
    float UnscaledDeltaTime { get; }
    float FixedDeltaTime { get; }
}

/// <summary>All random numbers of the simulation. Ranges of whole numbers leave their maximum out, ranges of floats include it.</summary>
public interface IRandomProvider
{
    float Value { get; }
    int Range(int min, int max);
    int Range(int max);
    short Range(short max);
    float Range(float min, float max);
    float Range(float max);

    /// <summary>A point inside or on the unit circle.</summary>
    Vector2 GetVector2();
}

public interface ISeedProvider
{
    /// <summary>A new seed with each reading, unless a scenario or the tutorial fixes it.</summary>
    int Seed { get; }
}

public interface IDateTimeProvider
{
    DateTime Now { get; }
    DateTime Today { get; }
}
