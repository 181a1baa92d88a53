namespace Kestro.UIBlocker;

/// <summary>Raycaster that respects the current UI block: pointers pass through blocked objects.</summary>
public class BlockableGraphicRaycaster : Raycaster
{
    readonly List<PointerHit> _buffer = [];

    /// <summary>Pointers that could still become a click at the last raycast.</summary>
    readonly HashSet<PointerData> _pressing = [];
    IUIBlockerDataProvider? _uiBlockerDataProvider;

    public void SetDependency(IUIBlockerDataProvider uiBlockerDataProvider) =>
        _uiBlockerDataProvider = uiBlockerDataProvider;

    public override void Raycast(PointerData pointer, List<PointerHit> hits)
    {
        var wasPressing = _pressing.Remove(pointer);
        if (_uiBlockerDataProvider?.CurrentItem.Value is not { } data)
        {
            base.Raycast(pointer, hits);
            return;
        }
        _buffer.Clear();
        base.Raycast(pointer, _buffer);
        var previousCount = hits.Count;
        foreach (var hit in _buffer)
            if (!data.Blocks(hit.Object))
                hits.Add(hit);
        if (pointer.EligibleForClick)
            _pressing.Add(pointer);
        else if (wasPressing && _buffer.Count > 0 && hits.Count == previousCount)
            HandleBlockedClick(data);
    }

    /// <summary>Called when a tap has hit only blocked objects.</summary>
    protected virtual void HandleBlockedClick(UIBlockData data) { }
}
