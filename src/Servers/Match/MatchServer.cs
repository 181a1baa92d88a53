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

/// <summary>The stand-in for a match server: one world that plays one match. It listens from the moment it is made. It and its content
/// belong to one thread.</summary>
public sealed class MatchServer : MatchView, IDisposable
{
    /// <summary>Seconds that are made up for after a stall; after a longer one the match simply goes on.</summary>
    const double MaxBacklog = 0.1;

    readonly Room _room;

    public MatchServer(MatchContent content, MatchPlan plan, INetwork network)
        : base(new World("ServerWorld", WorldRole.Server))
    {
        WorldAllocatorSystem.CreateAllocator(World);
        World.Create(new WorldSeed(plan.Seed));
        World.Create(LevelOptions.For(plan.Level, plan.Seed));
        content.AddTo(World);

        var table = content.Levels.Table;
        var level = table.Find(
            new LoadLevelTrait(World, table).SelectLevel(PlayerMode.Solo, plan.Invitations.Count + plan.Guests, 1)
        );
        World.AddSystems(
            World.FindSystems(
                WorldKind.Server,
                typeof(World).Assembly,
                typeof(MatchContent).Assembly,
                typeof(MatchServer).Assembly
            )
        );
        new LoadLevelTrait(World, table).EnterLevel(level);

        var server = new NetworkServer(World, MatchProtocol.Protocol, content.RulesVersion, network, plan.Address)
        {
            AllowsCheats = plan.AllowsCheats,
        };
        _ = new LocalTicks(World);
        _room = new Room(plan, content, server);
        _room.LaySeats(level.TeamSize);
        World.Create(_room);
    }

    public int Port => _room.Network.Port;

    /// <summary>No human is left, and none is expected back.</summary>
    public bool IsClosed => _room.Phase == RoomPhase.Closed;

    /// <summary>What a tester has asked its program to end with, if anything.</summary>
    public int? ExitCode => _room.ExitCode;

    public float Step => World.Singleton<TickRate>().Step;

    public void Tick()
    {
        World.Time = new WorldTime(World.Time.Elapsed + Step, Step);
        World.Update();
    }

    /// <summary>Plays by the real clock, until the match is closed or the caller says so.</summary>
    public void Run(CancellationToken stop)
    {
        World.Create(new BackgroundLoading());
        var clock = Stopwatch.StartNew();
        var due = 0.0;
        while (!IsClosed && !stop.IsCancellationRequested)
        {
            Tick();
            due = Math.Max(due + Step, clock.Elapsed.TotalSeconds - MaxBacklog);
            var wait = due - clock.Elapsed.TotalSeconds;
            if (wait > 0)
                Thread.Sleep((int)Math.Ceiling(wait * 1000));
        }
    }

    /// <summary>Closes all links and frees the port.</summary>
    public void Dispose() => World.Dispose();
}
