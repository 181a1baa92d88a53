namespace Pexa.Meta.Presenters.Common;

/// <summary>A place for one cell of any kind. The cell stands in its middle, and goes back to its pool when the place is hidden or bound anew.</summary>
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
