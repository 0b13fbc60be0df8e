namespace Tilewake.Foundation;

/// <summary>Quarter turns from the positive x axis, counter-clockwise. Not in use.</summary>
public enum ERotation { Right, Up, Left, Down }

/// <summary>Not in use.</summary>
public static class RotationUtil
{
    public static ERotation GetRotationByNormalized(Vector2Short direction) => direction switch
    {
        { x: 1 } => ERotation.Right,
        { x: -1 } => ERotation.Left,
        { y: 1 } => ERotation.Up,
        _ => ERotation.Down,
    };

    public static int RotationToDegrees(ERotation rotation) => (int)rotation * 90;
}
