/*
 * Binds rewards and placeholders to views: resources, hidden cards, ads, profile customizations
 * and plain images. The views copy the model's values to their parts in OnModelUpdate, and the
 * resource, hidden and profile cards also follow its highlight. ProfileCustomizationRewardControl
 * also owns a pooled tile, which it creates on binding and releases in OnUnbind.
 */
namespace Pexa.Meta.Presenters.Cards;

public sealed class ResourceCardControl : CardControl<IResourceCardModel>
{
    public ExtendedImage Picture { get; set; } = null!;
    public LabelControl Amount { get; set; } = null!;

    /// <summary>Name of the resource. A small card has no room for it beside the amount.</summary>
    public LabelControl Title { get; set; } = null!;

    [States(typeof(ResourceCardBackgroundState))]
    public StateSwitcher Looks { get; set; } = null!;

    /// <summary>Colour of the card if the resource has no colours of its own.</summary>
    public Color PlainColor { get; set; }

    protected override void OnModelUpdate(IResourceCardModel model, CompositeDisposable modelBindings)
    {
        var amount = model.Amount;
        var colors = model.BackgroundGradient?.Colors;
        Picture.LoadSpriteByPath(model.ImagePath);
        Amount.SetBindingAndSetActive(amount);
        // Without an amount the name is shown at any size, so that the card still has a text. With
        // one, it is shown only at the Default size.
        var showsName = amount == null || model.Size == CardSizeType.Default;
        Title.SetBindingAndSetActive(showsName ? LabelModel.Alias(model.Name) : null);
        Sizes.SwitchState(model.Size);
        Looks.SwitchState(model.BackgroundState);
        // The gradient's first colour serves as the light one and its last as the main one, so a
        // gradient of one colour gives the same for both. Colors needs at least one entry if it
        // isn't null.
        Face.Paint(colors?[0].Color ?? PlainColor, colors?[^1].Color ?? PlainColor);
        modelBindings.Add(FollowHighlight(model));
    }
}

public sealed class HiddenCardControl : CardControl<IHiddenCardPresentationModel>
{
    [States(typeof(HiddenCardType))]
    public StateSwitcher Looks { get; set; } = null!;
    public LabelControl CountLabel { get; set; } = null!;

    protected override void OnModelUpdate(IHiddenCardPresentationModel model, CompositeDisposable modelBindings)
    {
        Looks.SwitchState(model.CardType);
        Sizes.SwitchState(model.SizeType);
        CountLabel.SetBindingAndSetActive(model.CountLabel);
        modelBindings.Add(FollowHighlight(model));
    }
}

public sealed class AdsCardControl : CardControl<IAdsCardModel>
{
    [States(typeof(AdsCardState))]
    public StateSwitcher Looks { get; set; } = null!;

    protected override void OnModelUpdate(IAdsCardModel model, CompositeDisposable modelBindings) =>
        Looks.SwitchState(model.State);
}

/// <summary>Card that offers an avatar, a frame or a background as a reward, and shows its tile.</summary>
public sealed class ProfileCustomizationRewardControl : CardControl<CustomizationRewardModel>
{
    IPoolableControlsFactory _factory = null!;
    /// <summary>
    /// Owned by this view from Create until OnUnbind, which sets it to null so that a second call
    /// releases nothing twice.
    /// </summary>
    PoolableBaseControl? _tile;

    public SceneObject Holder { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;

    public void SetDependency(IPoolableControlsFactory factory) => _factory = factory;

    protected override void OnModelUpdate(CustomizationRewardModel model, CompositeDisposable modelBindings)
    {
        // A new model may arrive while the tile of the last one is still held. Without this call
        // the old tile would stay in the holder and its reference would be lost.
        OnUnbind();
        _tile = _factory.Create(model.Model, Holder);
        // Anchors and pivot in the middle, together with a position of zero, centre the tile
        // whatever layout it had before.
        _tile.Rect.AnchorMin = _tile.Rect.AnchorMax = _tile.Rect.Pivot = new Vector2(0.5f);
        _tile.Rect.AnchoredPosition = Vector2.Zero;
        Title.SetBindingAndSetActive(model.Label);
        Sizes.SwitchState(model.Size);
        modelBindings.Add(FollowHighlight(model));
    }

    protected override void OnUnbind()
    {
        _tile?.Release();
        _tile = null;
    }
}

public sealed class ImagePoolableControl : PoolableBaseControl<ImagePoolabelPresentationModel>
{
    public ExtendedImage Image { get; set; } = null!;

    protected override void OnModelUpdate(ImagePoolabelPresentationModel model, CompositeDisposable modelBindings) =>
        Image.LoadSpriteByPath(model.Image);
}
