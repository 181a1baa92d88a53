/*
 * Lets the player pick a game mode and applies the pick on closing. SetMode only records the
 * choice in State and animates the cards; Close compares it with the mode in force and, if they
 * differ, sets it, leaving the team first where the new mode needs that.
 */
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.PresentationModels;

/// <summary>The popup with a card for each game mode. The choice takes effect when the popup closes.</summary>
public sealed class ModeChoosePopupData(
    IBattleGameModeModel gameMode,
    IMetaNavigator navigator,
    ITeamModel teamModel,
    IArcadeModeInfoProvider arcade,
    IMediator mediator
) : DialogData(backgroundClose: true)
{
    public const string SINGLE_TOOLTIP = "mode_tooltip_single";
    public const string COOP_TOOLTIP = "mode_tooltip_coop";

    /// <summary>
    /// One card for each enum value, so a lookup fails only for a number that the enum does not
    /// define.
    /// </summary>
    readonly Dictionary<BattleGameMode, ChooseGameModeCardPresentationModel> _cards = Enum.GetValues<BattleGameMode>()
        .ToDictionary(mode => mode, _ => new ChooseGameModeCardPresentationModel());

    public override DialogType DialogType => DialogType.ModeChoosePopup;
    public BattleGameMode State { get; private set; } = gameMode.BattleGameMode.Value;
    public IChooseGameModeCardPresentationModel SingleCard => _cards[BattleGameMode.SoloMode];
    public IChooseGameModeCardPresentationModel CoopCard => _cards[BattleGameMode.TeamMode];
    public IChooseGameModeCardPresentationModel ArcadeCard => _cards[BattleGameMode.ArcadeMode];
    public IArcadeModeCardDetailsPresentationModel ArcadeCardDetails { get; } =
        new ArcadeModeCardDetailsPresentationModel(arcade);
    public IArcadeModeCardRewardPresentationModel ArcadeCardReward { get; } =
        new ArcadeModeCardRewardPresentationModel(mediator);

    /// <summary>
    /// The enum member's name doubles as the alias of the header, so renaming the member changes
    /// the alias.
    /// </summary>
    public static TooltipData SingleTooltipData() => Tooltip(nameof(BattleGameMode.SoloMode), SINGLE_TOOLTIP);

    public static TooltipData CoopTooltipData() => Tooltip(nameof(BattleGameMode.TeamMode), COOP_TOOLTIP);

    public TooltipData ArcadeTooltipData()
    {
        // Read when called: a tooltip already made keeps its texts when the arcade's mode changes.
        var info = arcade.CurrentModeInfo.Value;
        return Tooltip(info.TooltipHeaderAlias, info.CurrentModeDescriptionAlias);
    }

    public void SetMode(BattleGameMode mode, Action? callback = null)
    {
        if (!_cards.TryGetValue(mode, out var chosen))
        {
            Log.Error($"Unsupported game mode {mode}");
            return;
        }
        // The chosen card is deselected too, and then selected, so its Select must come last.
        // Choosing the same card again repeats both events.
        foreach (var card in _cards.Values)
            card.Deselect();
        State = mode;
        chosen.Select(callback);
    }

    public override void Close()
    {
        // Without a change nothing is set, and a player in a team is not made to leave it.
        if (State != gameMode.BattleGameMode.Value)
            Choose(State);
        base.Close();
    }

    void Choose(BattleGameMode mode)
    {
        // Only TeamMode can be kept together with a team. Without a team, any mode is set
        // directly.
        if (mode == BattleGameMode.TeamMode || !teamModel.HasTeam())
        {
            gameMode.SetGameMode(mode);
            return;
        }
        // The mode changes only if the team was really left; otherwise the old one stays. Close
        // does not wait for this answer.
        navigator.LeaveTeam(hasLeft =>
        {
            if (hasLeft)
                gameMode.SetGameMode(mode);
        });
    }

    static DescriptionTooltipData Tooltip(string header, string text) =>
        new(LabelModel.Alias(header), LabelModel.Alias(text), DescriptionTooltipSizeType.Medium);
}
