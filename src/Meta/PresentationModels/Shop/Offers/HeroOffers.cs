/*
 * Models the two cards that sell something for a hero: shards, or the next level. The shard card
 * inherits its offer behaviour from ShopOfferBasePresentationModel. The level card already has the
 * hero card as its base class, so it implements the offer interface itself, with its own
 * ShownOffer, button and SetBought. Both use OfferAppearance, which keeps their frames and their
 * bought buttons alike.
 */
using Pexa.Meta.Models.Shop;

namespace Pexa.Meta.PresentationModels;

public interface IShopOfferUnlockPresentationModel : IShopOfferBasePresentationModel
{
    LabelModel Alias { get; }
    LabelModel Amount { get; }
    int Rarity { get; }
    string Icon { get; }
    IHeroUnitModel Hero { get; }
    IHeroCardBackgroundPresentationModel BackgroundModel { get; }
}

/// <summary>An offer that sells shards of a hero.</summary>
public sealed class ShopOfferUnlockPresentationModel(
    ShopOfferModel offer,
    OfferContext context,
    IShopOfferButtonWithPriceFactory buttons,
    bool isBought,
    pexaDTO.HeroShard shards,
    IMediator mediator
) : ShopOfferBasePresentationModel(offer, context, buttons, isBought), IShopOfferUnlockPresentationModel
{
    public override PoolableComponentType Type =>
        IsSmall ? PoolableComponentType.ShopSmallOfferHeroUnlock : PoolableComponentType.ShopOfferHeroUnlock;
    public LabelModel Alias => LabelModel.Alias(Hero.StaticHeroModel.NameAlias);
    public LabelModel Amount { get; } = new(shards.Count);
    public int Rarity => Hero.StaticHeroModel.Rarity;
    public string Icon => Hero.StaticHeroModel.IconPath;
    /// <summary>
    /// The hero is looked up on the first read and then kept. The name, rarity, icon and background
    /// all go through this property, so they describe the same hero.
    /// </summary>
    public IHeroUnitModel Hero => field ??= mediator.Dispatch(new HeroQuery.GetHeroUnitById(shards.HeroId));
    public IHeroCardBackgroundPresentationModel BackgroundModel =>
        field ??= new HeroCardBackgroundPresentationModel(Rarity, Hero.Prestige);
}

public interface IShopOfferHeroPresentationModel : IShopOfferBasePresentationModel, IHeroCardPresentationModel
{
    IReadOnlyHeroUnitModel Hero { get; }
}

/// <summary>An offer that sells a hero's next level, including all cards that it needs.</summary>
public sealed class ShopOfferHeroPresentationModel(
    IReadOnlyHeroUnitModel unit,
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    RaritySettings raritySettings,
    IShopOfferButtonWithPriceFactory buttons,
    ShopOfferModel offer,
    OfferContext context,
    bool isBought
) : BaseHeroCardPresentationModel(unit, state, mediator, raritySettings), IShopOfferHeroPresentationModel
{
    /// <summary>
    /// Created together with the card, and told at once whether the offer is bought. SetBought
    /// changes it later.
    /// </summary>
    readonly IButtonWithPriceState _button = buttons.CreateOfferButton(offer, UiKeyCommand.Empty, isBought);

    public override PoolableComponentType Type =>
        Offer.Context.IsSmall ? PoolableComponentType.ShopSmallOfferHero : PoolableComponentType.ShopOfferHero;
    public IReadOnlyHeroUnitModel Hero => HeroUnit;
    public ShownOffer Offer { get; } = new(offer, context, isBought);
    public IButtonModel BuyButton => _button;
    public IObservable<bool> IsBought => Offer.Bought;
    public IObservable<ShopOfferFrameState> FrameState => IsBought.Select(OfferAppearance.FrameOf);

    /// <summary>The progress towards the next level. It is always full, since the offer includes the cards.</summary>
    public override IObservable<IProgressBarWithLabelPresentationModel?> ProgressBar =>
        Observable.Create<IProgressBarWithLabelPresentationModel?>(bars =>
        {
            // Falls back to 0 at the maximum level, and also if there are no level-up settings for
            // the hero.
            var needed = Hero.IsMaxLevel
                ? 0
                : Mediator.Dispatch(new HeroQuery.GetHeroLevelUpSettings(Hero))?.CardsToLevelUp ?? 0;
            var bar = CreateProgressBarModel(Hero.Cards, needed);
            bars.OnNext(new ProgressBarWithLabelPresentationModel(bar));
            // The bar is emitted before it is filled, so a subscriber receives it at the owned
            // count and then sees it change. With 3 cards owned and 20 needed, it starts at 3 and
            // moves to 20.
            bar.SetProgress(needed);
            return Disposable.Empty;
        });

    /// <summary>
    /// Setting Bought updates IsBought and FrameState and stops OnClick. The button doesn't follow
    /// that property, so it is changed separately.
    /// </summary>
    public void SetBought()
    {
        Offer.Bought.Value = true;
        _button.ShowPurchased();
    }
}
