/*
 * Checks how the winner dialog splits four teams into winners and others, and which title it
 * picks, by building its data directly with a session's element factory.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Meta.PresentationModels;
using ResultTeam = Pexa.Client.UI.BattleUI.TeamModel;

namespace Pexa.Meta.Tests;

public sealed class WinnerDialogTests
{
    /// <summary>
    /// Default mode shows one winner whatever the count, while Blitz uses it: 3 of 4 leaves 1
    /// other. The others are null, not empty, when nobody remains. Zero winners takes the singular
    /// title and lists all four as others.
    /// </summary>
    [Theory]
    [InlineData(CoreUiGameMode.Default, false, 3, "winners_popup_title", 1, null)]
    [InlineData(CoreUiGameMode.Blitz, false, 3, "winners_popup_title", 3, 1)]
    [InlineData(CoreUiGameMode.Blitz, false, 0, "winner_popup_title", 0, 4)]
    [InlineData(CoreUiGameMode.Blitz, false, 4, "winners_popup_title", 4, null)]
    [InlineData(CoreUiGameMode.Blitz, true, 2, "winning_team_popup_title", 2, 3)]
    public void Four_sides_are_split_into_winners_and_the_rest(
        CoreUiGameMode mode,
        bool isCoop,
        int winnersCount,
        string title,
        int winners,
        int? others
    )
    {
        using var session = new Session();
        var player = default(RoundResultPlayerModel);
        // The same team object serves for all four sides, as only list sizes, the title and the
        // presence of a team name are compared.
        var team = new ResultTeam(default, isCoop ? [player, player] : [player], default);

        var dialog = new WinnerDialogData(
            [team, team, team, team],
            winnersCount,
            isCoop,
            session.Get<IProfileElementsFactory>(),
            mode
        );

        Assert.Equal(title, dialog.WinnerTitleAlias);
        Assert.Equal(winners, dialog.Winners.Items.Count);
        Assert.Equal(others, dialog.Participants?.Items.Count);
        Assert.Equal(isCoop, dialog.TeamName != null);
    }
}
