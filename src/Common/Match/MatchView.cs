namespace Pexa.Common.Match;

/// <summary>How a player of the match stands.</summary>
/// <param name="IsBot">Only known where the rules decide.</param>
/// <param name="IsOwn">The player at this machine.</param>
/// <param name="Progress">Share of the race behind the player's team, 0 to 1; 0 in other matches.</param>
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

/// <summary>How a match stands, as one of its worlds has it: that of a server, of a client or of a solo
/// match.</summary>
public class MatchView(World world)
{
    public World World => world;

    /// <summary>Where the match stands; nothing before it has begun.</summary>
    public GameFlowData? Flow => World.TrySingleton(out GameFlowData flow) ? flow : null;
    public GameFlowState State => Flow?.CurrentState ?? GameFlowState.Startup;
    public bool IsOver => State == GameFlowState.GameIsOver;

    /// <summary>Seconds until the countdown, the round or the show of its result ends; null while there is no such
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

    /// <summary>Who won, once the match is over.</summary>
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

    /// <summary>All players: those still in the match first, then by progress and points.</summary>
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
