/*
 * Changes the outcome of a round: who passes, the scores and the checkpoints of a race. Commands
 * look up the chosen player in CheatedMatch and send one request, in which a further count can
 * extend the effect to others. Players are given as entities, except for checkpoints, which take
 * the player's id.
 */
using Engine.Entities;
using Pexa.Common.GameRule.Race;
using Pexa.Common.Player;
using Pexa.Common.RPC.Cheats;
using PlayerState = Pexa.Common.RPC.Cheats.PlayerState;

namespace Pexa.Meta.Cheats;

[ExecutableCommand(
    "Match/Round/Win the round",
    Description = "Your team passes, and as many others as it takes to end the round."
)]
public sealed class WinRoundCheat(CheatedMatch match) : MatchCheat(match)
{
    public override void Execute()
    {
        Match.World.TrySingleton(out Common.GameFlow.GameFlowData flow);
        // The own team is one of those that pass, so it is taken off the count: if 4 teams are to
        // pass, 3 others are needed.
        var others = flow.RoundCtx.TeamsToPass - 1;
        // Uses the same request as SetPlayerStateCheat, but leaves the state and the restriction
        // to bots unset.
        Match.Send(new SetPlayerStateRpcRequest { Player = Match.Player(CheatedMatch.Me), First = others });
    }
}

[ExecutableCommand("Match/Round/Set player state")]
public sealed class SetPlayerStateCheat(CheatedMatch match) : PlayerCheat(match)
{
    [Variable("State")]
    public PlayerState State;

    /// <summary>
    /// A number of teams, not a switch; 0 adds none.
    /// </summary>
    [Variable("Other teams too")]
    public int Others;

    /// <summary>
    /// Starts as true, so other human players have to be included on purpose.
    /// </summary>
    [Variable("Only bots")]
    public bool OnlyBots = true;

    public override void Execute() =>
        Match.Send(
            new SetPlayerStateRpcRequest
            {
                Player = Match.Player(Player),
                PlayerState = State,
                First = Others,
                OnlyBots = OnlyBots,
            }
        );
}

[ExecutableCommand("Match/Round/Add score")]
public sealed class AddMatchScoreCheat(CheatedMatch match) : PlayerCheat(match)
{
    [Variable("Score")]
    public int Score = 100;

    [Variable("Other players too")]
    public int Others;

    [Variable("Each gets less by")]
    public int Less;

    /// <summary>
    /// Others fills two counts, so that the number of further players who score and the number for
    /// whom the score shrinks stay equal. With 3, both are 3.
    /// </summary>
    public override void Execute() =>
        Match.Send(
            new AddScoreRpcRequest
            {
                Player = Match.Player(Player),
                Score = Score,
                ForFirstNPlayer = Others,
                MinusX = Less,
                DoMinusXForFirstN = Others,
            }
        );
}

[ExecutableCommand("Match/Round/Complete checkpoint")]
public sealed class CompleteCheckpointCheat(CheatedMatch match) : PlayersCheat(match)
{
    [Variable("Checkpoint")]
    public int Checkpoint = 1;

    public override void Execute()
    {
        // The track exists only in a race, and its checkpoint count is needed for the range below.
        // Without a match, World throws first with its own message.
        if (!Match.World.TrySingleton(out RaceCheckpointParent track))
            throw new CommandArgumentException("It takes a race.");

        // 0 is allowed as well as the last number: a track with 8 checkpoints takes 0 to 8.
        var number = Within(Checkpoint, 0, track.CheckpointCount, "Checkpoint");
        if (IsForAll)
            Match.Send(new CompleteCheckpointForAllRpcRequest { CheckpointNumber = number });
        else
            Match.Send(new CompleteCheckpointRpcRequest { PlayerId = Match.IdOf(Player), CheckpointNumber = number });
    }
}
