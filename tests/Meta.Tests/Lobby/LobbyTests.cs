/*
 * Tests the lobby through whole sessions: offers, the saved game mode, the daily arcade and the
 * heroes on the stage. A session is started or its menus are opened, then models are changed, and
 * Until runs the session until a condition holds. Checks made right after a change, without Until,
 * test what happens at once.
 */
using Pexa.Meta.Models.Team;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using Quorl;
using BattleTeam = pexaDTO.BattleTeam;
using BattleTeamMember = pexaDTO.BattleTeamMember;

namespace Pexa.Meta.Tests;

public sealed class LobbyTests
{
    [Fact]
    public void The_community_is_offered_once_when_the_rules_ask()
    {
        using var content = new EditedContent();
        // The text has to match lobby.js to the letter, since Replace changes nothing when it
        // finds no match. With afterMatches at 0 a new player gets the offer without a match.
        content.Edit(
            "scripts/data/lobby.js",
            rules =>
                rules.Replace(
                    "community: { show: false, afterMatches: 8",
                    "community: { show: true, afterMatches: 0",
                    StringComparison.Ordinal
                )
        );
        using var session = new Session(content: content.Folder);
        FullScreenPopupData? OpenLobby() =>
            ((FullScreenDialogDataProvider)session.OpenMenus().Get<IDialogDataQueue<FullScreenPopupData>>())
                .CurrentItem
                .Value;

        Assert.IsType<DiscordDialogData>(OpenLobby());
        // Starts the session again on the same data, so the second lobby shows that the offer is
        // remembered across starts.
        session.Start();
        Assert.Null(OpenLobby());
    }

    [Fact]
    public void A_damaged_choice_of_mode_means_solo()
    {
        using var session = new Session();
        // Saved before the start, because the mode is read from the preferences when the game
        // starts.
        session.Get<PlayerPrefsBase>().SetInt(BattleGameModeModel.KEY, 17, saveNow: true);
        session.Start();

        Assert.Equal(BattleGameMode.SoloMode, session.Get<IBattleGameModeModel>().BattleGameMode.Value);
    }

    [Fact]
    public void The_arcade_changes_with_the_day()
    {
        using var session = new Session();
        var arcade = session.OpenMenus().Get<IArcadeModeInfoProvider>();
        var today = arcade.CurrentModeInfo.Value;

        session.Skip(TimeSpan.FromDays(1));
        // The mode changes while the session runs, not by moving the clock alone. The next change
        // then lies one day after the previous one.
        session.Until(() => arcade.CurrentModeInfo.Value != today);

        Assert.NotEqual(today.CurrentModeNameAlias, arcade.CurrentModeInfo.Value.CurrentModeNameAlias);
        Assert.Equal(today.TimeWhenWillBeNextMode.AddDays(1), arcade.WhenTimeToSetNextMode.Value);
    }

    [Fact]
    public void Who_takes_over_a_team_mates_position_is_shown_there()
    {
        using var session = new Session();
        var renderer = session.OpenMenus().Get<ICharacterRenderer>();
        var team = session.Get<ITeamModel>();
        // Position 1 belongs to the team mate, as Team puts the player first.
        team.SetTeam(TeamWith(id: 7, hero: 2));
        session.Until(() => renderer.GetLoadedStatus(1) == SkinLoadedStatus.Loaded);

        team.SetTeam(TeamWith(id: 8, hero: 3));

        // Checked before the session runs on: the old hero must leave at once, or the new mate
        // would be shown with the hero of the one who left.
        Assert.Equal(SkinLoadedStatus.NotLoaded, renderer.GetLoadedStatus(1));
        session.Until(() => renderer.GetLoadedStatus(1) == SkinLoadedStatus.Loaded);

        BattleTeam TeamWith(long id, int hero) => Team(session.Player.PlayerId, id, hero);
    }

    [Fact]
    public void The_lobby_leaves_the_stage_to_a_new_hero_until_their_window_closes()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var renderer = menus.Get<ICharacterRenderer>();
        bool IsShown() => renderer.GetLoadedStatus() == SkinLoadedStatus.Loaded;
        session.Until(IsShown);
        var welcome = menus
            .Get<INewCharacterWindowDialogFactory>()
            .CreateDialog(heroId: 3, activeHeroId: 1, moreRewardsIncoming: false, AssetsChangeReason.BattleReward);
        // The window shows hero 3 while the player's active hero is 1, so the stage passes from
        // the lobby to the window and has to load again.
        menus.Get<IDialogDataQueue>().Enqueue(welcome);
        session.Until(IsShown);

        session.Get<ITeamModel>().SetTeam(Team(session.Player.PlayerId, mate: 7, matesHero: 2));
        // Neither a new team nor a further dialog in the queue may take the stage from the open
        // window.
        Assert.True(IsShown());
        using var noButtons = new PoolableButtonsPresentationModel();
        menus.Get<IDialogDataQueue>().Enqueue(new MessagePopupData(null, LabelModel.Literal("News!"), noButtons));
        Assert.True(IsShown());

        welcome.Close();
        // Closing clears the stage at once, and the lobby's hero needs more frames to load.
        // Without this check the wait below could be met by the hero of the window.
        Assert.False(IsShown());
        session.Until(IsShown);
    }

    static BattleTeam Team(long player, long mate, int matesHero) =>
        new()
        {
            MaxSize = 2,
            Members =
            {
                new BattleTeamMember { Id = player, HeroId = 1 },
                new BattleTeamMember { Id = mate, HeroId = matesHero },
            },
        };
}
