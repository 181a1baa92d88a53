using Pexa.Meta.Models.Team;
using Pexa.Meta.PresentationModels;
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
        session.Start();
        Assert.Null(OpenLobby());
    }

    [Fact]
    public void A_damaged_choice_of_mode_means_solo()
    {
        using var session = new Session();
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
        team.SetTeam(TeamWith(id: 7, hero: 2));
        session.Until(() => renderer.GetLoadedStatus(1) == SkinLoadedStatus.Loaded);

        team.SetTeam(TeamWith(id: 8, hero: 3));

        Assert.Equal(SkinLoadedStatus.NotLoaded, renderer.GetLoadedStatus(1));
        session.Until(() => renderer.GetLoadedStatus(1) == SkinLoadedStatus.Loaded);

        BattleTeam TeamWith(long id, int hero) =>
            new()
            {
                MaxSize = 2,
                Members =
                {
                    new BattleTeamMember { Id = session.Player.PlayerId, HeroId = 1 },
                    new BattleTeamMember { Id = id, HeroId = hero },
                },
            };
    }
}
