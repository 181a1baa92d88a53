/*
 * Binds the items in order to the views placed by hand, and creates further views only when the
 * items outnumber those.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>A list whose views are part of its template, where they were positioned by hand.</summary>
public sealed class PredefinedCollectionControl : CommonCollectionControl
{
    public List<PoolableBaseControl> PredefinedControls { get; set; } = [];

    /// <summary>
    /// Only the list is emptied: the views stay in PredefinedControls and are bound again by the
    /// next fill.
    /// </summary>
    protected override void ReleaseControls() => Controls.Clear();

    protected override void CreateControls(CompositeDisposable modelBindings)
    {
        var items = Model.Items;
        if (PredefinedControls.Count < items.Count)
            Log.Error(
                $"Count({PredefinedControls.Count}) of prefinedControls is less than items count({items.Count})",
                this
            );
        for (var i = 0; i < PredefinedControls.Count; i++)
            PredefinedControls[i].SetBindingAndSetActive(i < items.Count ? items[i] : null);
        Controls.AddRange(PredefinedControls.Take(items.Count));
        // The loop relies on CreateControl to lengthen Controls. Created views join
        // PredefinedControls: with 3 views and 5 items two are created, and the next fill finds 5.
        while (Controls.Count < items.Count)
            PredefinedControls.Add(CreateControl(items[Controls.Count]));
    }
}
