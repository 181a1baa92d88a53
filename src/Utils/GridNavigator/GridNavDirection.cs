/*
 * Numbers the directions clockwise from 0, so that adding or subtracting 1 is a quarter turn.
 */
namespace Pexa.Utils.GridNavigator;

public enum GridNavDirection
{
    Up,
    Right,
    Down,
    Left,
}

public static class GridNavDirectionHelper
{
    public static GridNavDirection RotateClockwise(this GridNavDirection direction) =>
        (GridNavDirection)((int)(direction + 1) & 3);

    /// <summary>
    /// Up gives -1, and -1 &amp; 3 is 3, Left.
    /// </summary>
    public static GridNavDirection RotateCounterClockwise(this GridNavDirection direction) =>
        (GridNavDirection)((int)(direction - 1) & 3);
}
