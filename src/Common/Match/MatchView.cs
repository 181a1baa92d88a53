namespace Pexa.Common.Match;

/// <summary>The result of a player in the match, so far.</summary>
/// <param name="IsBot">Whether the player is a bot; only known in a world with authority.</param>
/// <param name="IsOwn">Whether this is the local player.</param>
/// <param name="Progress">How much of the race the player's team has completed, from 0 to 1; 0 in other
/// matches.</param>
public readonly record struct Standing(
    Entity Player,
    string Name,
    bool IsBot,
    int Score,
    float Progress,
    bool HasPassed,
    bool HasWon,
    bool IsOut,
    bool IsOwn
);

/// <summary>Gives access to the state of a match, in the world of a server, of a client or of a local match.</summary>
public class MatchView(World world)
{
    public World World => world;

    /// <summary>The state of the match, or null before it has begun.</summary>
    public GameFlowData? Flow => World.TrySingleton(out GameFlowData flow) ? flow : null;
    public GameFlowState State => Flow?.CurrentState ?? GameFlowState.Startup;
    public bool IsOver => State == GameFlowState.GameIsOver;

    /// <summary>Seconds until the end of the countdown, of the round or of the results; null if there is no such
    /// end.</summary>
    public float? TimeLeft
    {
        get
        {
            if (Flow is not { } flow)
                return null;
            var end = flow.CurrentState switch
            {
                GameFlowState.Ready => flow.StartTime,
                GameFlowState.Play => flow.EndTime,
                GameFlowState.RoundIsOver => flow.StartNextRoundTime,
                _ => default,
            };
            if (!end.IsValid || end == TimeExtensions.InfiniteTick)
                return null;
            return Math.Max(
                0,
                end.TicksSince(World.Singleton<NetworkTime>().ServerTick) * World.Singleton<TickRate>().Step
            );
        }
    }

    /// <summary>Text that says who won; null until the match is over.</summary>
    public string? Result
    {
        get
        {
            if (!IsOver)
                return null;
            var winners = Standings().Where(player => player.HasWon).Select(player => player.Name).ToArray();
            return winners.Length == 0 ? "nobody won" : $"{string.Join(", ", winners)} won";
        }
    }

    /// <summary>Returns all players: those still in the match first, sorted by progress and points.</summary>
    public List<Standing> Standings()
    {
        var scores = World.SingletonEntity<ScoreStorageComponent>() is { IsNull: false } storage
            ? World.Buffer<ScoreStorageComponent>(storage)
            : default;
        var race = World.SingletonEntity<RaceStorageComponent>() is { IsNull: false } progress
            ? World.Buffer<RaceStorageComponent>(progress)
            : default;
        var gates = World.TrySingleton(out RaceCheckpointParent track) ? track.CheckpointCount : 0;
        var players = new List<Standing>();
        foreach (var row in World.Query().All<PlayerTag, Name>().All<WinnerTag, PassedTag, DroppedTag>().Build())
            players.Add(
                new Standing(
                    row.Entity,
                    row.Get<Name>().Value.Text,
                    row.Has<BotTag>(),
                    scores.GetScore(World, row.Entity).score,
                    gates == 0 ? 0 : (float)race.GetCheckpoint(World, row.Entity).PointIndex / gates,
                    row.Get<PassedTag>().IsPassed,
                    row.Get<WinnerTag>().IsWinner,
                    row.Get<DroppedTag>().IsDropped,
                    row.IsEnabled<OwnedLocally>()
                )
            );
        return
        [
            .. players
                .OrderBy(player => player.IsOut)
                .ThenByDescending(player => player.HasWon)
                .ThenByDescending(player => player.Progress)
                .ThenByDescending(player => player.Score)
                .ThenBy(player => World.Get<Identity>(player.Player).ID),
        ];
    }
}
