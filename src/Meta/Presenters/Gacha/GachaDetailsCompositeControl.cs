namespace Pexa.Meta.Presenters.Modules.Gacha;

public interface IGachaDetailsCompositeControl : IPoolableControl
{
    RectTransform RectTransform { get; }

    /// <param name="viewport">In the world.</param>
    /// <returns>Whether views were made, here or further down.</returns>
    bool EnableElements(Rect viewport);

    void DisableElements();
}

/// <summary>A row that has its children only while it is in sight. Whoever owns such rows calls
/// <see cref="GachaDetailsCompositeControlHelper.EnableElements"/> when they have moved.</summary>
public abstract class GachaDetailsCompositeControl<T> : PoolableBaseControl<T>, IGachaDetailsCompositeControl
    where T : class
{
    readonly List<IGachaDetailsCompositeControl> _elements = [];

    public RectTransform RectTransform => Rect;

    /// <summary>All are released with the children; a subclass adds the plain views that it makes.</summary>
    protected List<IPoolableControl> PoolableControlsCollection { get; } = [];

    public bool EnableElements(Rect viewport)
    {
        if (_elements.Count > 0 || CreateElements() is not { } created)
            return GachaDetailsCompositeControlHelper.EnableElements(_elements, viewport);

        _elements.AddRange(created);
        PoolableControlsCollection.AddRange(created);
        return true;
    }

    public void DisableElements()
    {
        foreach (var control in PoolableControlsCollection)
            control.Release();
        PoolableControlsCollection.Clear();
        _elements.Clear();
    }

    /// <summary>Null for a row without children.</summary>
    protected virtual IReadOnlyList<IGachaDetailsCompositeControl>? CreateElements() => null;

    protected override void OnRelease() => DisableElements();
}

public static class GachaDetailsCompositeControlHelper
{
    /// <summary>Fills the rows that reach into the viewport, and empties the others. Touching its edge is not enough.</summary>
    /// <returns>Whether any row made views.</returns>
    public static bool EnableElements(IEnumerable<IGachaDetailsCompositeControl> collection, Rect viewport)
    {
        var hasCreated = false;
        foreach (var row in collection)
        {
            if (row.RectTransform.GetWorldCornersRect().Within(viewport).Size is { X: > 0, Y: > 0 })
                hasCreated |= row.EnableElements(viewport);
            else
                row.DisableElements();
        }
        return hasCreated;
    }

    public static Rect GetWorldCornersRect(this RectTransform transform) =>
        Rect.Between(
            transform.ToWorld(transform.Rect.Min).AsVector2(),
            transform.ToWorld(transform.Rect.Max).AsVector2()
        );
}
