using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>A rectangle in the layout editor that others must not overlap.</summary>
public interface IUIElementBounds
{
    RectTransform BoundsRectTransform { get; }

    void SetOverlap(bool overlaps);
}

/// <summary>Tells each rectangle whether it overlaps another, or leaves the safe zone of the screen.</summary>
public interface IUIElementSafeZoneProvider
{
    void AddBounds(IUIElementBounds bounds);
    void RemoveBounds(IUIElementBounds bounds);
    void SetSafeZone(RectTransform zone);

    /// <summary>Removes the safe zone and all rectangles.</summary>
    void ClearSafeZone();

    /// <summary>Checks in every frame, until <see cref="StopCheckOverlaps"/>.</summary>
    void StartCheckOverlaps();

    void StopCheckOverlaps();
    void CheckOverlaps();
}

public sealed class UIElementSafeZoneProvider : IUIElementSafeZoneProvider, IDisposable
{
    readonly HashSet<IUIElementBounds> _allBounds = [];
    readonly SerialDisposable _checkOverlapDisposable = new();
    RectTransform? _safeZone;

    /// <summary>The rectangle on the screen, in pixels from the lower left corner.</summary>
    public static Rect OnScreen(RectTransform rect) =>
        Rect.Between(rect.ToWorld(rect.Rect.Min).AsVector2(), rect.ToWorld(rect.Rect.Max).AsVector2());

    public void AddBounds(IUIElementBounds bounds) => _allBounds.Add(bounds);

    public void RemoveBounds(IUIElementBounds bounds) => _allBounds.Remove(bounds);

    public void SetSafeZone(RectTransform zone) => _safeZone = zone;

    public void ClearSafeZone()
    {
        StopCheckOverlaps();
        _safeZone = null;
        _allBounds.Clear();
    }

    public void StartCheckOverlaps() =>
        _checkOverlapDisposable.Disposable = Streams.EveryFrame.Subscribe(_ => CheckOverlaps());

    public void StopCheckOverlaps() => _checkOverlapDisposable.Disposable = null;

    public void CheckOverlaps()
    {
        foreach (var bounds in _allBounds)
        {
            var rect = OnScreen(bounds.BoundsRectTransform);
            var others = _allBounds
                .Where(other => other != bounds)
                .Select(other => OnScreen(other.BoundsRectTransform));
            bounds.SetOverlap(!IsInSafeZone(rect) || others.Any(other => Overlap(rect, other)));
        }
    }

    public void Dispose() => _checkOverlapDisposable.Dispose();

    /// <summary>Whether two rectangles overlap. Touching edges don't count.</summary>
    static bool Overlap(Rect a, Rect b) => a.Within(b).Size is { X: > 0, Y: > 0 };

    bool IsInSafeZone(Rect rect)
    {
        if (_safeZone == null)
            return true;
        var zone = OnScreen(_safeZone);
        return zone.Contains(rect.Min) && zone.Contains(rect.Max);
    }
}
