using Pexa.Client.UI.BattleUI;
using ResultTeam = Pexa.Client.UI.BattleUI.TeamModel;

namespace Pexa.Meta.PresentationModels;

public sealed record WinnerPlayerModel(
    string PlayerName,
    bool IsLocalPlayer,
    CharacterParams Character,
    int VictoryTaunt
);

/// <summary>The window that announces the winners of a match.</summary>
/// <param name="teams">All teams, in the order of their ranking.</param>
public sealed class WinnerDialogData(
    IReadOnlyList<ResultTeam> teams,
    int winnersCount,
    bool isCoop,
    IProfileElementsFactory profileElements,
    CoreUiGameMode gameMode
) : FullScreenPopupData
{
    public const string SINGLE_STATE = "Single";
    public const string COOP_STATE = "Coop";
    public const string SINGLE_WINNER_ALIAS = "winner_popup_title";
    public const string SINGLE_WINNERS_ALIAS = "winners_popup_title";
    public const string TEAM_WINNER_ALIAS = "winning_team_popup_title";

    readonly ReactiveEvent<Unit> _onAppearOnScreen = new();

    public override FullScreenDialogType DialogType => FullScreenDialogType.GameWinner;
    public bool IsCoop => isCoop;
    public string State => isCoop ? COOP_STATE : SINGLE_STATE;
    public IObservable<Unit> OnAppearOnScreen => _onAppearOnScreen;

    public string WinnerTitleAlias =>
        isCoop ? TEAM_WINNER_ALIAS
        : winnersCount > 1 ? SINGLE_WINNERS_ALIAS
        : SINGLE_WINNER_ALIAS;

    public ITeamNameLabelPresentationModel? TeamName =>
        isCoop && teams is [var first, ..]
            ? new TeamNameLabelPresentationModel(first.TeamInfo.TeamName.Text, first.TeamInfo.Color)
            : null;

    public bool HasLocalPlayerWon => teams.Take(WinningTeams).Any(team => team.TeamInfo.LocalPlayerTeam);

    public CommonCollectionModel Winners =>
        new(teams.Take(WinningTeams).SelectMany(team => team.Players.Select(player => CreateWinner(team, player))));

    /// <summary>The players or teams ranked behind the winners. Only the Blitz mode lists them.</summary>
    public CommonCollectionModel? Participants =>
        IsBlitz && WinningTeams < teams.Count ? new(teams.Skip(WinningTeams).Select(CreateRow)) : null;

    bool IsBlitz => gameMode == CoreUiGameMode.Blitz;
    int WinningTeams => IsBlitz && !isCoop ? winnersCount : 1;

    public void AppearOnScreen() => _onAppearOnScreen.Raise();

    AvatarWithNicknamePresentationModel CreateWinner(ResultTeam team, RoundResultPlayerModel player)
    {
        var profile = new pexaDTO.SocialProfile
        {
            AvatarId = player.SocialProfile.AvatarId,
            FrameId = player.SocialProfile.FrameId,
            BackgroundId = player.SocialProfile.BackgroundId,
        };
        var avatar = profileElements.CreateAvatarForSocialProfile(profile);
        return IsBlitz ? new(avatar, player.Name, team.Ranking.Place, team.Ranking.Score) : new(avatar, player.Name);
    }

    ResultLeaderboardPlayerLabelPresentationModel CreateRow(ResultTeam team) =>
        new(
            isCoop ? LabelModel.Alias(team.TeamInfo.TeamName.Text) : LabelModel.Literal(team.Players[0].Name.Text),
            team.Ranking.Place,
            team.Ranking.Score,
            team.TeamInfo.LocalPlayerTeam,
            isCoop ? team.TeamInfo.Color : null
        );
}
