using System.Reflection;
using Engine.Entities;
using Engine.Netcode;
using Engine.Scenes;
using Pexa.Client.Flow;
using Pexa.Client.Network;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.GameFlow;
using Pexa.Common.GameRule.Race;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Network;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Common.Utils;

namespace Pexa.Local;

/// <summary>How a player of the match stands.</summary>
/// <param name="Progress">Share of the race behind the player's team, 0 to 1; 0 in other matches.</param>
public readonly record struct Standing(
    Entity Player,
    string Name,
    bool IsBot,
    int Score,
    float Progress,
    bool HasPassed,
    bool HasWon,
    bool IsOut
);

/// <summary>A match on this machine alone: one world with the rules of both sides. Whoever runs frames steps its
/// <see cref="World"/>.</summary>
public sealed class LocalMatch : IDisposable
{
    /// <summary>The assemblies whose systems take part.</summary>
    public static readonly Assembly[] Assemblies =
    [
        typeof(World).Assembly,
        typeof(MatchContent).Assembly,
        typeof(ClientFlowState).Assembly,
        typeof(LocalMatch).Assembly,
    ];

    /// <summary>The kind of those wheel slots that hold emojis; the others hold taunts.</summary>
    public const byte EmojiSlots = 1;

    /// <param name="level">A level of the table, or a map; empty for any level.</param>
    /// <param name="seed">Everything that chance decides follows from it.</param>
    /// <param name="isShown">With the systems that make pictures and sound. Whoever shows the match then says when the battle has
    /// been opened, in <see cref="PrepareBattleData"/>.</param>
    /// <param name="scene">The cameras and controls of the match; without it nobody steers.</param>
    public LocalMatch(
        MatchContent content,
        string level,
        uint seed,
        bool isShown = false,
        in PlayerInfo player = default,
        SceneStage? scene = null
    )
    {
        if (level.Length > 0)
            content.Levels.Table.Find(new LevelName { Value = level });
        World = new World("LocalWorld");
        WorldAllocatorSystem.CreateAllocator(World);
        if (scene != null)
            World.Create(new SceneStageLink(scene));
        World.Create(new WorldSeed(seed));
        World.Create(new SinglePlayer());
        World.Create(new ClientFlowState());
        World.Create(
            new LevelOptions
            {
                LevelName = new LevelName { Value = level },
                LevelSeed = Spread(seed),
            }
        );
        var source = World.Create(new PlayerInfoSource());
        World.Add(source, player);
        var wheel = World.AddBuffer<WheelSlot>(source);
        for (var taunt = 0; taunt < Math.Min(WheelSlot.MaxSlots, content.Taunts.Count); taunt++)
            wheel.Add(new WheelSlot { Id = taunt });
        for (var emoji = 0; wheel.Length < WheelSlot.MaxSlots; emoji++)
            wheel.Add(new WheelSlot { CustomizationType = EmojiSlots, Id = emoji });
        World.AddBuffer<PickupSkin>(source);
        content.AddTo(World);
        World.AddSystems(
            World.FindSystems(WorldKind.Local | WorldKind.Client | (isShown ? WorldKind.Presentation : 0), Assemblies)
        );
        if (!isShown)
            World.AddSystem<Flow.UnseenMatchSystem>();
        _ = new LocalTicks(World);
    }

    public World World { get; }

    /// <summary>Where the match stands; nothing before it has begun.</summary>
    public GameFlowData? Flow => World.TrySingleton(out GameFlowData flow) ? flow : null;
    public GameFlowState State => Flow?.CurrentState ?? GameFlowState.Startup;
    public bool IsOver => State == GameFlowState.GameIsOver;

    /// <summary>Seconds until the countdown, the round or the show of its result ends; null while there is no such end.</summary>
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
            if (!end.IsValid || end == Utils.Extensions.TimeExtensions.InfiniteTick)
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

    /// <summary>Why the match can't go on, such as a level with a mistake; null while it can.</summary>
    public string? Failure =>
        World.TrySingleton(out ClientFlowState flow) && flow.Error.Code != ErrorCode.NoError
            ? flow.Error.Message.Text
            : null;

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
                    row.Get<DroppedTag>().IsDropped
                )
            );
        return
        [
            .. players
                .OrderBy(player => player.IsOut)
                .ThenByDescending(player => player.HasWon)
                .ThenByDescending(player => player.Progress)
                .ThenByDescending(player => player.Score),
        ];
    }

    /// <summary>Maps are chosen by the upper digits of a seed, and those of small numbers are all alike.</summary>
    static uint Spread(uint seed) => (uint)Hash128.Of($"level {seed}").Low | 1;

    public void Dispose() => World.Dispose();
}
