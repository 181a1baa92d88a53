namespace Pexa.Meta.Presenters.Shop;

/// <summary>Offers shards of a hero.</summary>
public sealed class ShopOfferUnlockControl : ShopOfferBaseControl<IShopOfferUnlockPresentationModel>
{
    public LabelControl Header { get; set; } = null!;
    public LabelControl Shards { get; set; } = null!;
    public RarityLabelControl Grade { get; set; } = null!;
    public AsyncImageLoader Portrait { get; set; } = null!;

    protected override int? RarityOf(IShopOfferUnlockPresentationModel model) => model.Rarity;

    protected override void OnModelUpdate(IShopOfferUnlockPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Header.SetBinding(model.Alias);
        Shards.SetBinding(model.Amount);
        Grade.SetBinding(model.Rarity);
        Portrait.LoadSpriteByPath(model.Icon);
    }
}

/// <summary>
/// Offers the next level of a hero. The cell shows the hero's present outfit and the one that comes with the new
/// level.
/// </summary>
public sealed class ShopOfferHeroControl : ShopOfferBaseControl<IShopOfferHeroPresentationModel>
{
    public LabelControl Header { get; set; } = null!;
    public LabelControl NewLevel { get; set; } = null!;
    public RarityLabelControl Grade { get; set; } = null!;
    public ProgressBarControl Cards { get; set; } = null!;
    public AsyncImageLoader Before { get; set; } = null!;
    public AsyncImageLoader After { get; set; } = null!;

    protected override int? RarityOf(IShopOfferHeroPresentationModel model) => model.RaritySettings.RarityId;

    protected override void OnModelUpdate(IShopOfferHeroPresentationModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        Header.SetBinding(LabelModel.Alias(model.Hero.StaticHeroModel.NameAlias));
        NewLevel.SetBinding(LabelModel.Alias("shop_upgrade_to", $"{model.NewLevel}"));
        Grade.SetBinding(model.RaritySettings.RarityId);

        // Levels are counted from 1, outfits from 0.
        Before.LoadSpriteByPath($"hero_full/{model.Id}/{model.NewLevel - 2}");
        After.LoadSpriteByPath($"hero_full/{model.Id}/{model.NewLevel - 1}");
        modelBindings.Add(model.ProgressBar.Subscribe(bar => Cards.SetBindingAndSetActive(bar?.ProgressBarModel)));
    }
}
