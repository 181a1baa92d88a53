/*
 * Turns the "at" name of a view object into anchors, pivot, size and position; the view builder
 * calls Apply before it reads the other rectangle keys, so those override the preset.
 */
using System.Numerics;

namespace Engine.UI;

/// <summary>Names for the usual anchors: a corner or side that an object is fixed to, or a side or area that it
/// fills.</summary>
static class AnchorPresets
{
    /// <summary>
    /// Anchors are packed as min X, min Y, max X, max Y, with Y = 1 at the top: FillTop (0, 1, 1,
    /// 1) spans the width along the upper edge.
    /// </summary>
    static readonly Dictionary<string, (Vector4 anchors, Vector2 pivot)> All = new()
    {
        ["TopLeft"] = Point(0, 1),
        ["Top"] = Point(0.5f, 1),
        ["TopRight"] = Point(1, 1),
        ["Left"] = Point(0, 0.5f),
        ["Center"] = Point(0.5f, 0.5f),
        ["Right"] = Point(1, 0.5f),
        ["BottomLeft"] = Point(0, 0),
        ["Bottom"] = Point(0.5f, 0),
        ["BottomRight"] = Point(1, 0),
        ["Fill"] = (new Vector4(0, 0, 1, 1), new Vector2(0.5f)),
        ["FillTop"] = (new Vector4(0, 1, 1, 1), new Vector2(0.5f, 1)),
        ["FillBottom"] = (new Vector4(0, 0, 1, 0), new Vector2(0.5f, 0)),
        ["FillLeft"] = (new Vector4(0, 0, 0, 1), new Vector2(0, 0.5f)),
        ["FillRight"] = (new Vector4(1, 0, 1, 1), new Vector2(1, 0.5f)),
        ["FillMiddle"] = (new Vector4(0, 0.5f, 1, 0.5f), new Vector2(0.5f)),
    };

    public static IEnumerable<string> Names => All.Keys;

    static (Vector4, Vector2) Point(float x, float y) => (new Vector4(x, y, x, y), new Vector2(x, y));

    /// <summary>
    /// With FillTop, a size of (200, 50) becomes (0, 50), as only Y has equal anchors.
    /// </summary>
    public static void Apply(RectTransform rect, string name, Func<Exception> unknown)
    {
        // The exception is built only for an unknown name, before rect is changed.
        if (!All.TryGetValue(name, out var preset))
            throw unknown();
        rect.AnchorMin = new Vector2(preset.anchors.X, preset.anchors.Y);
        rect.AnchorMax = new Vector2(preset.anchors.Z, preset.anchors.W);
        rect.Pivot = preset.pivot;
        // Along an axis that the object fills, it begins without margins.
        rect.SizeDelta = new Vector2(
            preset.anchors.X == preset.anchors.Z ? rect.SizeDelta.X : 0,
            preset.anchors.Y == preset.anchors.W ? rect.SizeDelta.Y : 0
        );
        // Drops any offset that a copied template brought along.
        rect.AnchoredPosition = Vector2.Zero;
    }
}
