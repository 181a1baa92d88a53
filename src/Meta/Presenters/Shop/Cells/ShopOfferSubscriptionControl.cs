/*
 * Fills the cell that advertises a subscription and its reward. It isn't built on
 * ShopOfferBaseControl, so it paints the plate and connects the highlight itself. A pointer over
 * the plate sets the highlight on the model, whose stream then switches the plate.
 */
namespace Pexa.Meta.Presenters.Shop;

public sealed class ShopOfferSubscriptionControl : PoolableBaseControl<IShopOfferSubscription>
{
    public OfferPlate Plate { get; set; } = null!;
    public Button Body { get; set; } = null!;
    public Button Visit { get; set; } = null!;
    public ExtendedImage Goods { get; set; } = null!;
    public ExtendedImage Emblem { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;
    public LabelControl Note { get; set; } = null!;
    public LabelControl RewardText { get; set; } = null!;
    public CurrencyControl Gain { get; set; } = null!;
    public BadgeNotificationControl News { get; set; } = null!;

    [States(typeof(SubscriptionRewardColor))]
    public StateSwitcher AmountLooks { get; set; } = null!;

    protected override void OnModelUpdate(IShopOfferSubscription model, CompositeDisposable modelBindings)
    {
        // With neither a visual nor a rarity, the plate falls back to the colours and pattern of
        // its template.
        Plate.Paint(null);
        Goods.LoadSpriteByPath(model.BigImagePath);
        Emblem.LoadSpriteByPath(model.IconPath);
        AmountLooks.SwitchState(model.RewardColor);
        Header.SetBinding(model.HeaderLabel);
        Note.SetBinding(model.BottomLabel);
        RewardText.SetBinding(model.RewardLabel);
        Gain.SetBindingAndSetActive(model.Currency);
        // The whole cell and its button do the same, so both clicks are merged into one
        // subscription.
        modelBindings.Add(Body.Clicked.Merge(Visit.Clicked).Subscribe(_ => model.OnClick()));
        modelBindings.Add(model.IsHighlighted.Subscribe(Plate.SetHighlight));
        modelBindings.Add(Plate.FollowPointer(model));
        modelBindings.Add(model.BadgeNotificationModel.Subscribe(News.SetBindingAndSetActive));
    }
}
