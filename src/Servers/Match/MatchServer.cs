using System.Diagnostics;
using Engine.Entities;
using Engine.Netcode;
using Engine.Scenes;
using Pexa.Common.Enums;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Replication;
using Pexa.Common.Utils;

namespace Pexa.Servers.Match;

/// <summary>The stand-in for a match server: a world that plays one match. It listens as soon as it is constructed. The
/// server and its content may only be used by one thread.</summary>
public sealed class MatchServer : MatchView, IDisposable
{
    /// <summary>Seconds of delay that the server catches up on after a stall. Any delay beyond that is
    /// skipped.</summary>
    const double MaxBacklog = 0.1;

    readonly Room _room;

    public MatchServer(MatchContent content, MatchPlan plan, INetwork network)
        : base(new World("ServerWorld", WorldRole.Server))
    {
        WorldAllocatorSystem.CreateAllocator(World);
        World.Create(new WorldSeed(plan.Seed));
        World.Create(LevelOptions.For(plan.Level, plan.Seed));
        content.AddTo(World);

        var levelTable = content.Levels.Table;
        var level = levelTable.Find(
            new LoadLevelTrait(World, levelTable).SelectLevel(PlayerMode.Solo, plan.Invitations.Count + plan.Guests, 1)
        );
        World.AddSystems(
            World.FindSystems(
                WorldKind.Server,
                typeof(World).Assembly,
                typeof(MatchContent).Assembly,
                typeof(MatchServer).Assembly
            )
        );
        new LoadLevelTrait(World, levelTable).EnterLevel(level);

        var server = new NetworkServer(World, MatchProtocol.Protocol, content.RulesVersion, network, plan.Address)
        {
            AllowsCheats = plan.AllowsCheats,
            IsInvited = ticket => ticket != "" && plan.Invitations.Any(player => player.Admits(ticket)),
        };
        _ = new LocalTicks(World);
        _room = new Room(plan, content, server);
        _room.CreateSeats(level.TeamSize);
        World.Create(_room);
    }

    public int Port => _room.Network.Port;

    /// <summary>Whether the match is over because no human is left, and none is expected back.</summary>
    public bool IsClosed => _room.Phase == RoomPhase.Closed;

    /// <summary>The exit code with which a tester has asked the server's program to end; null if nobody has.</summary>
    public int? ExitCode => _room.ExitCode;

    public float Step => World.Singleton<TickRate>().Step;

    public void Tick()
    {
        World.Time = new WorldTime(World.Time.Elapsed + Step, Step);
        World.Update();
    }

    /// <summary>Plays in real time, until the match is closed or <paramref name="stop"/> is cancelled.</summary>
    public void Run(CancellationToken stop)
    {
        World.Create(new BackgroundLoading());
        var clock = Stopwatch.StartNew();
        var nextTickTime = 0.0;
        while (!IsClosed && !stop.IsCancellationRequested)
        {
            Tick();
            nextTickTime = Math.Max(nextTickTime + Step, clock.Elapsed.TotalSeconds - MaxBacklog);
            var wait = nextTickTime - clock.Elapsed.TotalSeconds;
            if (wait > 0)
                Thread.Sleep((int)Math.Ceiling(wait * 1000));
        }
    }

    /// <summary>Closes all links and frees the port.</summary>
    public void Dispose() => World.Dispose();
}
