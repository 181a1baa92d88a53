/*
 * Changes the battle rating, the profile statistics and the team for tests. Three of the commands
 * only pass their fields on. SetTeamPlayerReadyCheat first checks that the player is in a team,
 * then signs in and fetches the QoS results, and dispatches its query with data from both.
 */
using Pexa.Matchmaking;
using Pexa.Meta.Models.Team;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("User/Change battle rating")]
public sealed class ChangeBattleRatingCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Battle rating")]
    public double BattleRating;

    [Variable("Lose streak")]
    public int LoseStreak;

    [Variable("Number of games")]
    public int GamesPlayed;

    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.ChangeBattleRating(BattleRating, LoseStreak, GamesPlayed)).Subscribe();
}

[ExecutableCommand("User/ChangeSocialProfileStatistics")]
public sealed class ChangeSocialProfileStatisticsCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Kills")]
    public int kills;

    [Variable("Knockouts")]
    public int knockouts;

    [Variable("Victories")]
    public int victories;

    [Variable("Matches")]
    public int matches;

    /// <summary>
    /// The arguments are in the order kills, knockouts, matches, victories, which is not the order
    /// of the fields. As they are integers, a swap would compile unnoticed.
    /// </summary>
    public override void Execute() =>
        mediator
            .Dispatch(new CheatCommand.CheatSocialProfileStatisticsCommand(kills, knockouts, matches, victories))
            .Subscribe();
}

[ExecutableCommand("User/Add Teammate")]
public sealed class AddFakeTeammateCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Hero")]
    public int id;

    [Variable("Skin")]
    public int skin;

    public override void Execute() => mediator.Dispatch(new CheatCommand.AddFakeTeammate(id, skin)).Subscribe();
}

[ExecutableCommand("Team/SetTeamPlayerReady")]
public sealed class SetTeamPlayerReadyCheat(
    IMediator mediator,
    IPlayerAuthentication authentication,
    IQosResultProvider qos,
    ITeamModel team,
    PlayerState state
) : ConsoleCommand
{
    [Variable("Ready")]
    public bool Ready;

    public override void Execute()
    {
        // Checked before the task starts, so that the exception leaves Execute itself and not a
        // task that is not awaited.
        if (!team.Team.Value.ContainsPlayerId(state.State.PlayerId))
            throw new CommandArgumentException("It takes a player who is in a team.");
        // Ready is passed as an argument, so editing the field during the awaits does not change
        // this request.
        SetReady(Ready).Forget();
    }

    async Task SetReady(bool ready)
    {
        // The sign-in is awaited first, because LocalPlayer.ServiceId is read for the query below.
        await authentication.SignIn();
        var results = await qos.GetQosResult(null);
        mediator
            .Dispatch(new TeamQuery.SetReadyQuery(ready, authentication.LocalPlayer.ServiceId, results.ToDTO()))
            .Subscribe();
    }
}
