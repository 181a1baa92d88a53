/*
 * Fills the full-screen purchase dialog and drives the character renderer behind it. A toy is
 * rendered alone, while a taunt first needs a hero to perform it and is then played in a loop.
 * What the renderer was given is undone through modelBindings, so closing or rebinding the dialog
 * must dispose them. SetDependency has to run before a model is bound, since the update uses all
 * four services.
 */
using Kestro.QuibGF.State.Container;
using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Shop;

/// <summary>Shows a toy, or a taunt done by the player's own hero, before it is bought.</summary>
public sealed class PurchaseCustomizationFullscreenDialog
    : StaticDialogControl<PurchaseConfirmCustomizationFullscreenData>
{
    ICharacterRenderer _characterRenderer = null!;
    MetaHeroRenderSettings _settings = null!;
    IReadOnlyStateContainer<Player> _state = null!;
    IHeroRendererParamsFactory _renderFactory = null!;

    public RarityLabelControl Grade { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;
    public LabelControl Note { get; set; } = null!;
    public ButtonWithPriceControl Price { get; set; } = null!;
    public RarityGround Showroom { get; set; } = null!;

    public void SetDependency(
        ICharacterRenderer characterRenderer,
        MetaHeroRenderSettings metaHeroRenderSettings,
        IReadOnlyStateContainer<Player> stateContainer,
        IHeroRendererParamsFactory renderFactory
    )
    {
        _characterRenderer = characterRenderer;
        _settings = metaHeroRenderSettings;
        _state = stateContainer;
        _renderFactory = renderFactory;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var preview = DialogModel.RenderCustomization;
        // Decides the note and the cleanup: Pickup is a toy, and other types are treated as
        // taunts.
        var isToy = preview.Type == RenderCustomizationType.Pickup;
        Grade.SetBinding(DialogModel.Rarity);
        Showroom.SetBinding(DialogModel.Rarity);
        Header.SetBinding(DialogModel.Label);
        Note.SetBinding(LabelModel.Alias(isToy ? "shop_toy_note" : "shop_taunt_note"));
        Price.SetBinding(DialogModel.PriceModel);

        // The hero has to be set before the customization is applied to it. It is the active hero
        // of the player's formations, read once when the model is bound.
        if (preview.Type == RenderCustomizationType.Animation)
            _characterRenderer.SetAndLoadCharacter(_renderFactory.Create(_state.State.Formations.ActiveHeroId), 0);
        _characterRenderer.ApplyRenderCustomization(preview);

        var pause = TimeSpan.FromSeconds(_settings.TauntAnimationLoopInterval);
        // Either branch gives a disposable. For a toy nothing runs meanwhile, and the pickup is
        // unloaded at the end; for a taunt, disposing ends the loop, which waits for the
        // configured number of seconds between plays.
        modelBindings.Add(
            isToy
                ? Disposable.Create(_characterRenderer.UnloadPickup)
                : _characterRenderer.PlayTauntInLoop(pause, () => preview)
        );
    }
}
