using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>The dialog that sells levels of the season pass and shows the rewards that they bring.</summary>
/// <param name="constantLevel">The level to reach; if null, the player chooses how many levels to buy.</param>
public sealed class FandraPassBuyLevelsDialogData(
    IReadOnlyStateContainer<Player> state,
    IMediator mediator,
    IRewardDataFactory rewardData,
    IRewardModelFactory rewards,
    IItemSizeProvider itemSizes,
    IMetaNavigator navigator,
    LabelColorConfig labelColors,
    PoolableContainerConfig containers,
    int? constantLevel = null
) : FullScreenPopupData
{
    public const string ACTIVE = "Active";
    public const string INACTIVE = "Inactive";
    public const string ACTIVE_HEADER = "purchase_levels";
    public const string DISABLED_HEADER = "disabled_header";

    readonly int _season = state.State.FandraPassSeason.Id;

    /// <summary>The number of levels to buy, or <c>constantLevel</c> if that is set.</summary>
    readonly ReactiveProperty<int> _value = new(constantLevel ?? 1);

    public override FullScreenDialogType DialogType => FullScreenDialogType.PurchaseFandraPassLevels;
    public string State => constantLevel == null ? ACTIVE : INACTIVE;
    public IObservable<LabelModel> LevelsToBuy => _value.Select(value => new LabelModel(value));
    public IObservable<RecycleCollectionPresentationModel> Collection => _value.Select(_ => CreateRewards());

    public LabelModel HeaderLabel =>
        constantLevel is { } level ? LabelModel.Alias(DISABLED_HEADER, $"{level}") : LabelModel.Alias(ACTIVE_HEADER);

    public IObservable<ButtonWithPriceModel> BuyButton =>
        Observable.Create<ButtonWithPriceModel>(observer =>
            _value
                .Select(_ => CreateButton())
                .Do(observer.OnNext)
                .Select(button => button.OnClick)
                .Switch()
                .Subscribe(_ => Buy())
        );

    int CurrentLevel => state.State.FandraPassSeason.Level;
    int TargetLevel => constantLevel ?? CurrentLevel + _value.Value;

    /// <summary>Also closes the dialog once the season is over, whose levels it sells.</summary>
    public override void Show()
    {
        base.Show();
        state
            .Observe(player => player.FandraPassSeason.Id)
            .Where(season => season != _season)
            .Subscribe(_ => Close())
            .AddTo(this);
    }

    public void Increase()
    {
        if (constantLevel == null && TargetLevel < mediator.Dispatch(new FandraPassQuery.GetFandraPassMaxLevel()))
            _value.Value++;
    }

    public void Decrease()
    {
        if (constantLevel == null && _value.Value > 1)
            _value.Value--;
    }

    public override void Dispose()
    {
        base.Dispose();
        _value.Dispose();
    }

    RecycleCollectionPresentationModel CreateRewards()
    {
        var result = mediator.Dispatch(
            new FandraPassQuery.GetFandraPassRewardsForBuyingLevels(CurrentLevel + 1, TargetLevel)
        );
        var shown = rewardData
            .Create(result.Loot)
            .Where(RewardModelFactory.HasCard)
            .Select(reward => rewards.Create(reward, RewardPreset.Default, hideCount: false, hideCountInner: true));
        var hidden = (result.HiddenRewards ?? [])
            .SelectMany(secret => rewardData.Create(secret.Loot, isHidden: true))
            .Select(reward => rewards.Create(reward, RewardPreset.Roadmap, hideCount: false, hideCountInner: false));

        var settings = containers.GetCardSettings(CardContainerPlace.FandraPassLevelsPurchase);
        var cards = shown.Concat(hidden).Select(card => new CardContainerModel(card, settings, itemSizes));
        return new([.. cards], keepPosition: false, itemSizes, contentCenter: true);
    }

    ButtonWithPriceModel CreateButton()
    {
        var price = mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelsCost(TargetLevel))[0];
        var wallet = state.State.GetCurrencyAmountByType(price.Type);
        var text = constantLevel == null ? ProgressText.Of(wallet, price.Amount) : $"{price.Amount}";
        var color = wallet < price.Amount ? labelColors.DefaultRed : labelColors.DefaultBrown;
        return new(
            price,
            UiKeyCommand.Confirm,
            mediator,
            state,
            navigator,
            new LabelModel(text, isAlias: false, color, args: null)
        );
    }

    void Buy()
    {
        mediator.Dispatch(new FandraPassCommand.FandraPassLevelUpCommand(TargetLevel)).Subscribe();
        Close();
    }
}
