/*
 * Creates the view of one card under Content, scales it, and gives the scaled size to the layout.
 * OnUnbind undoes this and also runs before each new card, so the previous view goes back first.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>Holds one card, at the scale that the model sets.</summary>
public sealed class CardContainerControl : PoolableBaseControl<CardContainerModel>
{
    IPoolableControlsFactory _itemsFactory = null!;
    PoolableBaseControl? _control;

    public RectTransform Content { get; set; } = null!;
    public LayoutElement LayoutElement { get; set; } = null!;

    public void SetDependency(IPoolableControlsFactory itemsFactory) => _itemsFactory = itemsFactory;

    protected override void OnModelUpdate(CardContainerModel model, CompositeDisposable modelBindings)
    {
        OnUnbind();
        _control = _itemsFactory.Create(model.Item, Content.Object);
        _control.Rect.AnchorMin = _control.Rect.AnchorMax = new Vector2(0.5f);
        Content.Scale = new Vector3(model.Scale);
        // The scale is applied to Content, so the size reserved here must include it: a 200 by 300
        // card at scale 0.5 takes 100 by 150.
        LayoutElement.MinSize = Rect.SizeDelta = _control.Rect.Size * model.Scale;
    }

    protected override void OnUnbind()
    {
        Content.Scale = Vector3.One;
        LayoutElement.MinSize = Vector2.Zero;
        _control?.Release();
        _control = null;
    }
}
