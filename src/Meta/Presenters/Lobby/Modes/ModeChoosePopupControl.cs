/*
 * Lets the player choose a game mode by clicking one of three cards or by stepping left and right
 * with the stick. Both ways end in DialogModel.SetMode, and the cards then react through their own
 * models. A click can also pass on the method that closes the dialog, while a step only changes
 * the choice. SetDependency must run before binding, which creates the stick's key.
 */
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Lobby;

public sealed class ModeChoosePopupControl : StaticDialogControl<ModeChoosePopupData>
{
    /// <summary>
    /// Enum.GetValues sorts by value, so the stick follows the enum's numbers and not the order in
    /// which the cards are declared.
    /// </summary>
    static readonly BattleGameMode[] AllModes = Enum.GetValues<BattleGameMode>();

    IVirtualPromptButtonFactory _keys = null!;

    public ChooseGameModeCardControl Solo { get; set; } = null!;
    public ChooseGameModeCardControl Team { get; set; } = null!;
    public ChooseGameModeCardControl Arcade { get; set; } = null!;
    public ChooseArcadeModeCardDetailsControl ArcadeDetails { get; set; } = null!;
    public ChooseArcadeModeCardRewardControl ArcadeReward { get; set; } = null!;
    public bool CloseOnSelect { get; set; } = true;

    public void SetDependency(IVirtualPromptButtonFactory keys) => _keys = keys;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Bind(Solo, BattleGameMode.SoloMode, DialogModel.SingleCard, ModeChoosePopupData.SingleTooltipData);
        Bind(Team, BattleGameMode.TeamMode, DialogModel.CoopCard, ModeChoosePopupData.CoopTooltipData);
        Bind(Arcade, BattleGameMode.ArcadeMode, DialogModel.ArcadeCard, DialogModel.ArcadeTooltipData);
        ArcadeDetails.SetBinding(DialogModel.ArcadeCardDetails);
        // The callback is the one place where ArcadeReward is bound. That control reads its model
        // once per binding, so it must be bound again when the arcade mode changes.
        modelBindings.Add(
            DialogModel.ArcadeCardDetails.SetupGameMode(_ =>
            {
                Arcade.Info.Refresh();
                ArcadeReward.SetBinding(DialogModel.ArcadeCardReward);
            })
        );
        // Applies the current mode again now that the cards are bound; any earlier, they would not
        // be listening yet.
        DialogModel.SetMode(DialogModel.State);

        var stick = _keys.Create(
            UiKeyCommand.LeftStickAxis,
            repeatOnHold: true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        modelBindings.Add(stick.OnClickDirection().Subscribe(Step));

        void Bind(
            ChooseGameModeCardControl card,
            BattleGameMode mode,
            IChooseGameModeCardPresentationModel model,
            Func<TooltipData> tooltip
        )
        {
            card.SetBinding(model);
            card.Info.SetBinding(tooltip);
            // CloseOnSelect is read at the time of the click, so it can still be changed after
            // binding.
            modelBindings.Add(
                card.Face.Clicked.Subscribe(_ => DialogModel.SetMode(mode, CloseOnSelect ? CloseOnButtonClick : null))
            );
        }
    }

    void Step(GridNavDirection direction)
    {
        if (direction is not (GridNavDirection.Left or GridNavDirection.Right))
            return;
        // A step to the left adds Length - 1 instead of -1, which keeps the sum from going below
        // zero. With three modes, left from index 0 gives (0 + 2) % 3 = 2, and right from index 2
        // gives (2 + 1) % 3 = 0.
        var step = direction == GridNavDirection.Right ? 1 : AllModes.Length - 1;
        DialogModel.SetMode(AllModes[(Array.IndexOf(AllModes, DialogModel.State) + step) % AllModes.Length]);
    }
}
