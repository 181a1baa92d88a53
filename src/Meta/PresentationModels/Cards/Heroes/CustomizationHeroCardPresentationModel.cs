namespace Pexa.Meta.PresentationModels;

public interface ICustomizationHeroCardPresentationModel
    : IHeroCardPresentationModel,
        ISelectablePresentationModel,
        IDisposable
{
    /// <summary>The shards that the player has and needs for this hero. Null if the hero is owned.</summary>
    LabelModel? ShardsLabelModel { get; }

    /// <summary>The player's shards as a share of those that unlock the hero, 0 to 1.</summary>
    float ShardsShare { get; }
}

/// <summary>A hero's card in the locker. The hero of the <see cref="Selected"/> card is on display; the player plays
/// the hero of the <see cref="Chosen"/> card.</summary>
public sealed class CustomizationHeroCardPresentationModel(
    IReadOnlyHeroUnitModel unit,
    IReadOnlyStateContainer<Player> stateContainer,
    IMediator mediator,
    RaritySettings raritySettings,
    ICustomizationHeroNotificatorUnit notificatorUnit
)
    : BaseHeroCardPresentationModel(unit, stateContainer, mediator, raritySettings),
        ICustomizationHeroCardPresentationModel
{
    readonly ReactiveProperty<bool> _selected = new();
    readonly ReactiveEvent<Unit> _onClick = new();

    public override CardSizeType SizeType => CardSizeType.Customization;
    public override IObservable<bool> EnableSoundButton => Observable.Return(true);
    public override IObservable<BadgeNotificationModel> Notification => notificatorUnit.GetItemModel(Id);
    public LabelModel? ShardsLabelModel => IsUnlocked.Value ? null : CountShards(Mediator);

    public float ShardsShare => ShareOfShards(Mediator);
    public IObservable<Unit> OnClick => _onClick;
    public IReadOnlyReactiveProperty<bool> Selected => _selected;
    public override IObservable<bool> IsHighlighted => _selected;
    public IObservable<bool> Chosen => StateContainer.Observe(player => player.Formations.ActiveHeroId == Id);

    public override void SetHighlighted(bool highlighted) => SetSelected(highlighted);

    public override void Click() => _onClick.Raise();

    public void SetSelected(bool selected)
    {
        _selected.Value = selected;
        if (selected)
            notificatorUnit.NewHeroesNotificator.Consume(Id);
    }

    public void Dispose() => _selected.Dispose();
}

public interface ICustomizationHeroCardModelsFactory
{
    CustomizationHeroCardPresentationModel Create(int heroId);
}

public sealed class CustomizationHeroCardModelsFactory(
    IHeroUnitsCollection heroes,
    IReadOnlyStateContainer<Player> stateContainer,
    IMediator mediator,
    RarityConfig rarityConfig,
    ICustomizationHeroNotificatorUnit notificatorUnit
) : ICustomizationHeroCardModelsFactory
{
    public CustomizationHeroCardPresentationModel Create(int heroId)
    {
        var hero = heroes.CollectionMap[heroId];
        var rarity = rarityConfig.GetRaritySettings(hero.StaticHeroModel.Rarity);
        return new(hero, stateContainer, mediator, rarity, notificatorUnit);
    }
}
