/*
 * Fills the dialog that confirms the unlocking of a hero, with the hero's card, name and price.
 * The same rarity id goes to the label and to the background, which looks up its colour from it,
 * so the two agree.
 */
using Pexa.Meta.Presenters.Cards;

namespace Pexa.Meta.Presenters.Shop;

public sealed class PurchaseHeroConfirmDialog : StaticDialogControl<PurchaseConfirmHeroUnlockData>
{
    public HeroCardControl HeroCard { get; set; } = null!;
    public RarityLabelControl Grade { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;
    public LabelControl Note { get; set; } = null!;
    public ButtonWithPriceControl Price { get; set; } = null!;
    public RarityGround Showroom { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        HeroCard.SetBinding(DialogModel.HeroCardModel);
        Grade.SetBinding(DialogModel.Rarity);
        Showroom.SetBinding(DialogModel.Rarity);
        Price.SetBinding(DialogModel.ButtonWithPriceModel);
        Header.SetBinding(DialogModel.NameLabel);
        // The only label here that is bound together with its visibility, as the shards note is an
        // optional part.
        Note.SetBindingAndSetActive(DialogModel.ShardsLabel);
    }
}
