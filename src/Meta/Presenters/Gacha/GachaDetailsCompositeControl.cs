namespace Pexa.Meta.Presenters.Modules.Gacha;

public interface IGachaDetailsCompositeControl : IPoolableControl
{
    RectTransform RectTransform { get; }

    /// <param name="viewport">Visible rectangle in world coordinates.</param>
    /// <returns>Whether any views were created, in this row or in the rows inside it.</returns>
    bool EnableElements(Rect viewport);

    void DisableElements();
}

/// <summary>
/// Base of rows that have children only while they are visible. Whoever owns such rows must call <see
/// cref="GachaDetailsCompositeControlHelper.EnableElements"/> when the rows have moved.
/// </summary>
public abstract class GachaDetailsCompositeControl<T> : PoolableBaseControl<T>, IGachaDetailsCompositeControl
    where T : class
{
    readonly List<IGachaDetailsCompositeControl> _elements = [];

    public RectTransform RectTransform => Rect;

    /// <summary>
    /// Views that are released together with the children. A subclass adds the other views that it creates.
    /// </summary>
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

    /// <summary>Creates the rows inside this row. Null if it never has any.</summary>
    protected virtual IReadOnlyList<IGachaDetailsCompositeControl>? CreateElements() => null;

    protected override void OnRelease() => DisableElements();
}

public static class GachaDetailsCompositeControlHelper
{
    /// <summary>
    /// Fills the rows that overlap the viewport, and empties the others. Touching its edge doesn't count as
    /// overlapping.
    /// </summary>
    /// <returns>Whether any views were created.</returns>
    public static bool EnableElements(IEnumerable<IGachaDetailsCompositeControl> collection, Rect viewport)
    {
        var hasCreated = false;
        foreach (var row in collection)
        {
            if (Overlap(row.RectTransform.GetWorldCornersRect(), viewport))
                hasCreated |= row.EnableElements(viewport);
            else
                row.DisableElements();
        }
        return hasCreated;
    }

    /// <summary>An empty row has no height, and still lies in the viewport.</summary>
    static bool Overlap(Rect row, Rect viewport) =>
        viewport.Min.X < row.Max.X
        && viewport.Max.X > row.Min.X
        && viewport.Min.Y < row.Max.Y
        && viewport.Max.Y > row.Min.Y;

    public static Rect GetWorldCornersRect(this RectTransform transform) =>
        Rect.Between(
            transform.ToWorld(transform.Rect.Min).AsVector2(),
            transform.ToWorld(transform.Rect.Max).AsVector2()
        );
}
