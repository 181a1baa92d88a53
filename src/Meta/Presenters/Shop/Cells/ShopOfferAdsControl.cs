/*
 * Fills the cell of an offer that is paid for by watching ads, on top of what the base class
 * binds. The part for an extra reward, with its progress, is fed only if the model has such a
 * reward. Badge, reward and card come as streams, so they change while the cell is shown.
 */
namespace Pexa.Meta.Presenters.Shop;

public sealed class ShopOfferAdsControl : ShopOfferBaseControl<IShopOfferAdsPresentationModel>
{
    public LabelControl Header { get; set; } = null!;
    public ExtendedImage Goods { get; set; } = null!;
    public CardHolder Holder { get; set; } = null!;
    public SceneObject Bonus { get; set; } = null!;
    public LabelControl Progress { get; set; } = null!;
    public LabelControl BonusReward { get; set; } = null!;
    public BadgeNotificationControl News { get; set; } = null!;

    protected override void OnModelUpdate(IShopOfferAdsPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Header.SetBindingAndSetActive(model.Alias);
        Bonus.Active = model.HasExtraReward;
        // The choice is made once per binding, so a model whose HasExtraReward changes must be
        // bound again.
        if (Bonus.Active)
        {
            modelBindings.Add(model.ExtraRewardLabel.Subscribe(BonusReward.SetBindingAndSetActive));
            modelBindings.Add(
                model.OnUpdateLimit.Subscribe(count => Progress.SetBinding(LabelModel.Alias("shop_ad_progress", count)))
            );
        }
        modelBindings.Add(model.Badge.Subscribe(News.SetBindingAndSetActive));
        // Card and picture exclude each other: each new card clears the picture's path, and a null
        // card brings back the image of the offer's visual, if it has one.
        modelBindings.Add(
            model.ExtraRewardCard.Subscribe(card =>
            {
                Holder.SetBindingAndSetActive(card);
                Goods.LoadSpriteByPathAndActive(card == null ? model.Visual?.Image : null);
            })
        );
    }
}
