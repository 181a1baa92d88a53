/*
 * Fills the shop's two hero cells, one for shards and one for a level. Each returns a rarity id
 * from RarityOf, which the base class asks for while it paints the plate, and each calls the
 * base's OnModelUpdate before it sets its own labels and portrait. Values that are fixed for a
 * model are set once, while those that can change are subscribed to and end with modelBindings.
 */
namespace Pexa.Meta.Presenters.Shop;

/// <summary>Offers shards of a hero.</summary>
public sealed class ShopOfferUnlockControl : ShopOfferBaseControl<IShopOfferUnlockPresentationModel>
{
    public LabelControl Header { get; set; } = null!;
    public LabelControl Shards { get; set; } = null!;
    public RarityLabelControl Grade { get; set; } = null!;
    public AsyncImageLoader Portrait { get; set; } = null!;
    public LabelControl StampText { get; set; } = null!;

    protected override int? RarityOf(IShopOfferUnlockPresentationModel model) => model.Rarity;

    protected override void OnModelUpdate(IShopOfferUnlockPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Header.SetBinding(model.Alias);
        Shards.SetBinding(model.Amount);
        Grade.SetBinding(model.Rarity);
        Portrait.LoadSpriteByPath(model.Icon);
        // The offer also closes when the hero comes from somewhere else.
        modelBindings.Add(
            model.Hero.IsUnlocked.Subscribe(isOwned => StampText.SetAlias(isOwned ? "shop_sold" : "shop_bought"))
        );
    }
}

/// <summary>Offers the next level of a hero, and shows them with their present one.</summary>
public sealed class ShopOfferHeroControl : ShopOfferBaseControl<IShopOfferHeroPresentationModel>
{
    public LabelControl Header { get; set; } = null!;
    public LabelControl Level { get; set; } = null!;
    public RarityLabelControl Grade { get; set; } = null!;
    public ProgressBarControl Cards { get; set; } = null!;
    public AsyncImageLoader Portrait { get; set; } = null!;

    /// <summary>
    /// The base looks this id up again in its own RarityConfig, so the plate's colours come from
    /// there and not from the model's RaritySettings.
    /// </summary>
    protected override int? RarityOf(IShopOfferHeroPresentationModel model) => model.RaritySettings.RarityId;

    protected override void OnModelUpdate(IShopOfferHeroPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Header.SetBinding(LabelModel.Alias(model.Hero.StaticHeroModel.NameAlias));
        Grade.SetBinding(model.RaritySettings.RarityId);
        Portrait.LoadSpriteByPath(model.HeroIcon);
        modelBindings.Add(model.LevelLabel.Subscribe(level => Level.SetBinding(level.Label)));
        // The stream may emit null, and then null is passed on instead of failing on
        // ProgressBarModel.
        modelBindings.Add(model.ProgressBar.Subscribe(bar => Cards.SetBindingAndSetActive(bar?.ProgressBarModel)));
    }
}
