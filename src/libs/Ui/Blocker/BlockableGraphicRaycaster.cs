namespace Kestro.UIBlocker;

/// <summary>Makes its canvas obey the block in force: pointers pass through what is blocked.</summary>
public class BlockableGraphicRaycaster : Raycaster
{
    readonly List<PointerHit> _buffer = [];

    /// <summary>The pointers that could still become a click when they were last seen.</summary>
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
        var before = hits.Count;
        foreach (var hit in _buffer)
            if (!data.Blocks(hit.Object))
                hits.Add(hit);
        if (pointer.EligibleForClick)
            _pressing.Add(pointer);
        else if (wasPressing && _buffer.Count > 0 && hits.Count == before)
        {
            Tapped = _buffer[0].Object;
            HandleBlockedClick(data);
        }
    }

    /// <summary>The topmost of the blocked things that were tapped last.</summary>
    protected SceneObject? Tapped { get; private set; }

    /// <summary>A tap found nothing but blocked things.</summary>
    protected virtual void HandleBlockedClick(UIBlockData data) { }
}
