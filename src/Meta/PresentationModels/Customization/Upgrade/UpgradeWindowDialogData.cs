using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

/// <summary>The window that celebrates an upgrade. It is created before the upgrade, and shown after it.</summary>
/// <param name="maxStylePoints">Style points at which the style road has its next reward.</param>
/// <param name="prestigeUnlocked">Whether prestige was available before the upgrade.</param>
public sealed class UpgradeWindowDialogData(
    IReadOnlyHeroUnitModel hero,
    RaritySettings raritySettings,
    IHeroRendererParamsFactory rendererParams,
    IMediator mediator,
    IDialogDataQueue dialogs,
    ICustomizationElementModelFactory elements,
    IPromptButtonsProvider prompts,
    IReadOnlyStateContainer<Player> state,
    int maxStylePoints,
    int currentStylePoints,
    int increaseStylePoints,
    bool prestigeUnlocked
) : FullScreenPopupData
{
    public const string COMMON_STATE = "Default";
    public const string PRESTIGE_STATE = "Prestige";
    const string EFFECT_ALIAS = "effect_label";
    const string HERO_LEVEL = "hero_level";
    const string UNLOCK_POPUP_HEADER = "level_unlock";
    const string UNLOCK_POPUP_DESCRIPTION = "prestige_unlock_popup";

    public override FullScreenDialogType DialogType => FullScreenDialogType.UpgradeWindow;
    public IReadOnlyHeroUnitModel Hero => hero;
    public RaritySettings RaritySettings => raritySettings;
    public bool PrestigeUnlocked { get; private set; } = prestigeUnlocked;
    public LabelModel LevelModel => LabelModel.Alias(HERO_LEVEL, $"{(hero.Prestige > 0 ? hero.Prestige : hero.Level)}");
    public string State => hero.Prestige > 0 ? PRESTIGE_STATE : COMMON_STATE;
    public CharacterParams CharacterParams => rendererParams.Create(hero.HeroId);
    public IHintLabelPresentationModel HintLabelPresentationModel => new HintLabelPresentationModel(prompts);

    /// <summary>The hero's card with the new level or prestige.</summary>
    public UpgradeWindowHeroCardPresentationModel Card
    {
        get
        {
            var upgraded = new FakeHeroUnitModel(hero);
            upgraded.HideCards();
            return new(upgraded, state, mediator, raritySettings, CardSizeType.Default);
        }
    }

    /// <summary>The hero's skin one grade lower, to show what the new grade adds.</summary>
    public Skin SkinToCompare
    {
        get
        {
            var skin = CharacterParams.Skin;
            return skin with { Grade = (byte)Math.Max(skin.Grade - 1, 0) };
        }
    }

    /// <summary>Returns the rewards to show: the shader of the hero's
    /// prestige level, if they have unlocked any.</summary>
    public CommonCollectionModel GetRewards()
    {
        List<IPoolablePresentationModel> rewards = [];
        if (mediator.Dispatch(new PrestigeQuery.GetHeroPrestigeShaderIds(hero.HeroId)).UnlockedIds.Count > 0)
        {
            var shader = mediator.Dispatch(new PrestigeQuery.GetShaderByPrestigeLevel(hero.Prestige));
            rewards.Add(
                new RewardCustomizationElementPresentationModel(
                    elements.CreateShader(hero.HeroId, shader).AddTo(this),
                    EFFECT_ALIAS
                )
            );
        }
        return new(rewards);
    }

    /// <summary>Whether the upgrade's style points have reached a reward of the road.</summary>
    public bool IsRewardUnlocked() =>
        currentStylePoints + increaseStylePoints >= maxStylePoints
        && mediator.Dispatch(new RoadmapQuery.GetUnclaimedRewardIndexes()).Any();

    /// <summary>Calls the callback. If this upgrade has made prestige available, a popup says
    /// so once, and the callback follows it.</summary>
    public void ClickOnMainButton(Action? callback)
    {
        if (PrestigeUnlocked || !mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked()))
        {
            callback?.Invoke();
            return;
        }

        PrestigeUnlocked = true;
        var buttons = new PoolableButtonsPresentationModel(ButtonPresentationModel.OkButton);
        var notice = new PrestigeUnlockPopupData(
            LabelModel.Alias(UNLOCK_POPUP_HEADER),
            LabelModel.Alias(UNLOCK_POPUP_DESCRIPTION),
            buttons
        );

        // The subscription is tied to the notice, because this window is closed before the notice is answered.
        buttons.OnClickAsObservable.Subscribe(_ => callback?.Invoke()).AddTo(notice);
        buttons.AddTo(notice);
        dialogs.Enqueue(notice);
    }
}

public sealed class UpgradeWindowDialogFactory(
    IMediator mediator,
    RarityConfig rarityConfig,
    IHeroRendererParamsFactory rendererParams,
    IReadOnlyStateContainer<Player> state,
    IDialogDataQueue dialogs,
    ICustomizationElementModelFactory elements,
    IPromptButtonsProvider prompts
) : IUpgradeWindowDialogFactory
{
    public FullScreenPopupData Create(IReadOnlyHeroUnitModel hero, pexaDTO.Loot loot)
    {
        var level = mediator.Dispatch(new RoadmapQuery.GetCurrentRoadmapLevel());
        var costs = mediator.Dispatch(new RoadmapQuery.GetRoadmapLevelUpCost());
        return new UpgradeWindowDialogData(
            hero,
            rarityConfig.GetRaritySettings(hero.StaticHeroModel.Rarity),
            rendererParams,
            mediator,
            dialogs,
            elements,
            prompts,
            state,
            maxStylePoints: costs.FirstOrDefault(cost => cost.Key > level).Value,
            currentStylePoints: state.State.PlayerProgress.StylePoints,
            increaseStylePoints: loot.GetPoints(RoadmapType.RM_STYLE),
            prestigeUnlocked: mediator.Dispatch(new PrestigeQuery.IsPrestigeFeatureUnlocked())
        );
    }
}
