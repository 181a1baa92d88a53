namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Holds one cell of any kind in its centre. The cell returns to its pool when the holder is hidden or bound again.
/// </summary>
public sealed class CardHolder : BaseControl<IPoolablePresentationModel>
{
    IPoolableControlsFactory _factory = null!;

    public void SetDependency(IPoolableControlsFactory factory) => _factory = factory;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var cell = _factory.Create(Model, Object);
        cell.Rect.AnchorMin = cell.Rect.AnchorMax = cell.Rect.Pivot = new Vector2(0.5f);
        cell.Rect.AnchoredPosition = Vector2.Zero;
        modelBindings.Add(Disposable.Create(cell.Release));
    }
}
