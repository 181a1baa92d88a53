using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Presenters.Cards;

namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>
/// Dialog after an upgrade. First the hero shows what is new about them; a click then reveals their level and the
/// rewards.
/// </summary>
public sealed class UpgradeWindowDialogControl : StaticDialogControl<UpgradeWindowDialogData>
{
    ICharacterRenderer _renderer = null!;
    ICharacterDiffRenderer _diffRenderer = null!;
    IMetaNavigator? _navigator;

    public HeroCardControl Card { get; set; } = null!;
    public LabelControl Level { get; set; } = null!;
    public Button Tap { get; set; } = null!;
    public HintLabelControl Hint { get; set; } = null!;
    public CommonCollectionControl Rewards { get; set; } = null!;

    [States(UpgradeWindowDialogData.COMMON_STATE, UpgradeWindowDialogData.PRESTIGE_STATE)]
    public StateSwitcher Switcher { get; set; } = null!;
    public UpgradeWindowAnimator Steps { get; set; } = null!;

    /// <param name="navigator">Null in a match, where there are no modules.</param>
    public void SetDependency(
        ICharacterRenderer characterRenderer,
        ICharacterDiffRenderer characterDiffRenderer,
        IMetaNavigator? navigator = null
    )
    {
        _renderer = characterRenderer;
        _diffRenderer = characterDiffRenderer;
        _navigator = navigator;
    }

    public override void CloseOnButtonClick()
    {
        var data = DialogModel;
        var isRewardUnlocked = data.IsRewardUnlocked();
        base.CloseOnButtonClick();
        data.ClickOnMainButton(isRewardUnlocked ? OpenLocker : null);
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Switcher.SwitchState(DialogModel.State);
        _renderer.SetAndLoadCharacter(DialogModel.CharacterParams);
        modelBindings.Add(_diffRenderer.AnimateDiff(DialogModel.SkinToCompare, 0));

        Card.SetBinding(DialogModel.Card);
        Level.SetBinding(DialogModel.LevelModel);
        Rewards.SetBinding(DialogModel.GetRewards());
        Hint.SetBindingAndSetActive(DialogModel.HintLabelPresentationModel);
        modelBindings.Add(Tap.Clicked.Take(1).Subscribe(_ => ShowRewards()));
    }

    void ShowRewards()
    {
        Tap.Object.Active = false;
        Steps.Click();
        // Without this, a player who hammers a key would press the rewards away unseen.
        UserInterface.Of(Stage.Picture).PressGuard.OnAppeared();
    }

    void OpenLocker() => _navigator?.ChangeModule(ModuleName.Customization);
}
