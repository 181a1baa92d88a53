/*
 * Supplies the welcome window with the new hero's look, name and rarity, along with the character
 * of the active hero. The window is given ids rather than models: it queries the new hero through
 * the mediator, and the renderer parameters come from a factory. Flags given at creation decide
 * between a hint and a button and whether the spark plays. The factory at the end adds the
 * services to the values that callers pass in.
 */
namespace Pexa.Meta.PresentationModels;

public enum HintStateType
{
    /// <summary>More rewards follow. Any press continues to them.</summary>
    Hint,
    /// <summary>
    /// Chosen when no more rewards follow, so the window ends with a button instead of the hint.
    /// </summary>
    Button,
}

public enum PrestigeStateType
{
    /// <summary>
    /// The hero has no prestige, that is, its prestige is 0.
    /// </summary>
    Default,
    Prestige,
}

/// <summary>The window that welcomes a newly unlocked hero.</summary>
public sealed class NewCharacterWindowDialogData(
    int heroId,
    int activeHeroId,
    bool moreRewardsIncoming,
    IHeroRendererParamsFactory rendererParams,
    IMediator mediator,
    IPromptButtonsProvider prompts,
    AssetsChangeReason reason
) : FullScreenPopupData
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.NewCharacter;
    public int HeroId => heroId;
    public int ActiveHeroId => activeHeroId;
    public bool MoreRewardIncoming => moreRewardsIncoming;
    public HintStateType HintState => moreRewardsIncoming ? HintStateType.Hint : HintStateType.Button;
    public PrestigeStateType PrestigeState =>
        Hero.Prestige > 0 ? PrestigeStateType.Prestige : PrestigeStateType.Default;
    public string IconPath => Hero.IconPath;
    public LabelModel NameLabel => LabelModel.Alias(Hero.StaticHeroModel.NameAlias);
    public int Rarity => Hero.StaticHeroModel.Rarity;
    /// <summary>
    /// Built anew on each read, as is the one for the active hero, so a view should keep the result
    /// rather than read it repeatedly.
    /// </summary>
    public CharacterParams CharacterParams => rendererParams.Create(heroId);
    public CharacterParams ActiveCharacterParams => rendererParams.Create(activeHeroId);
    public IHintLabelPresentationModel HintLabelPresentationModel => new HintLabelPresentationModel(prompts);

    /// <summary>True if the hero came from the gacha.</summary>
    public bool SparkAnimation =>
        reason
            is AssetsChangeReason.GachaRoll
                or AssetsChangeReason.GachaAdRewardLoot
                or AssetsChangeReason.GachaRollFreeToTake;

    /// <summary>
    /// The query runs on the first read and its result is kept, so the icon, name, rarity and
    /// prestige all come from the same hero object.
    /// </summary>
    IReadOnlyHeroUnitModel Hero => field ??= mediator.Dispatch(new HeroQuery.GetHeroUnitById(heroId));

    public void Continue() => Close();
}

public sealed class NewCharacterWindowDialogFactory(
    IHeroRendererParamsFactory rendererParams,
    IMediator mediator,
    IPromptButtonsProvider prompts
) : INewCharacterWindowDialogFactory
{
    public FullScreenPopupData CreateDialog(
        int heroId,
        int activeHeroId,
        bool moreRewardsIncoming,
        AssetsChangeReason reason
    ) =>
        new NewCharacterWindowDialogData(
            heroId,
            activeHeroId,
            moreRewardsIncoming,
            rendererParams,
            mediator,
            prompts,
            reason
        );
}
