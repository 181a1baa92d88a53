/*
 * Places a RectTransform by the name of an anchor. Apply looks the name up in a fixed table and
 * writes anchors, pivot, size and position in one go, while Names lists the keys that the table
 * accepts.
 */
using System.Numerics;

namespace Engine.UI;

/// <summary>Names for the usual anchors: a corner or side that the object hangs from, or a side or all that it fills.</summary>
static class ViewPlaces
{
    /// <summary>
    /// Anchors hold the minimum in X and Y and the maximum in Z and W. An axis is filled where the
    /// two differ: FillTop runs from 0 to 1 in X but from 1 to 1 in Y, so it spans the width and
    /// hangs from the top edge. Keys are case-sensitive.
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
    /// The caller supplies the exception for an unknown name, and it is thrown before the rect
    /// changes. Sizes on unfilled axes survive, but the position is reset, so an offset has to be
    /// set after this call.
    /// </summary>
    public static void Apply(RectTransform rect, string name, Func<Exception> unknown)
    {
        if (!All.TryGetValue(name, out var place))
            throw unknown();
        rect.AnchorMin = new Vector2(place.anchors.X, place.anchors.Y);
        rect.AnchorMax = new Vector2(place.anchors.Z, place.anchors.W);
        rect.Pivot = place.pivot;
        // What fills an axis starts without margins there.
        rect.SizeDelta = new Vector2(
            place.anchors.X == place.anchors.Z ? rect.SizeDelta.X : 0,
            place.anchors.Y == place.anchors.W ? rect.SizeDelta.Y : 0
        );
        rect.AnchoredPosition = Vector2.Zero;
    }
}
