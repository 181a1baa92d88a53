using System.Numerics;

namespace Engine.UI;

/// <summary>A rectangle with upright sides, as its lower left corner and its size.</summary>
public readonly record struct Rect(Vector2 Min, Vector2 Size)
{
    public Vector2 Max => Min + Size;
    public Vector2 Center => Min + Size / 2;

    public static Rect Between(Vector2 min, Vector2 max) => new(min, max - min);

    public bool Contains(Vector2 point) => point.X >= Min.X && point.Y >= Min.Y && point.X <= Max.X && point.Y <= Max.Y;

    /// <summary>The rectangle without its margins of left, bottom, right and top; negative values widen it.</summary>
    public Rect Shrink(Vector4 by) => new(Min + new Vector2(by.X, by.Y), Size - new Vector2(by.X + by.Z, by.Y + by.W));

    public Rect Shrink(float by) => Shrink(new Vector4(by));

    /// <summary>The area that both rectangles cover; its size is 0 when they don't touch.</summary>
    public Rect Within(Rect other)
    {
        var min = Vector2.Max(Min, other.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }
}
