using System.Net;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Pexa.Client.Bootstrap;
using Pexa.Client.Network;
using Pexa.Common.GameRule.Race;
using Pexa.Common.Match;
using Pexa.Common.Network;
using Pexa.Common.Requests;
using Pexa.Local;
using Pexa.Servers.Match;

namespace Pexa.Hosted;

/// <summary>Match server and its clients in one thread, connected in memory. The caller steps them all frame by frame.
/// The same seed gives the same match, including lost packets.</summary>
public sealed class HostedMatch : IFrameStep, IDisposable
{
    readonly MatchContent _content;
    readonly MatchPlan _plan;
    readonly MemoryNetwork _network = new();
    readonly List<ClientMatch> _clients = [];
    uint _connections;
    double _dueTime;

    public HostedMatch(MatchContent content, MatchPlan plan)
    {
        _content = content;
        _plan = plan;
        Server = new MatchServer(content, plan, _network);
    }

    public MatchServer Server { get; }

    /// <summary>The clients that <see cref="AddClient(INetwork, PlayerCredentials)"/> has created. They are stepped
    /// with this match.</summary>
    public IReadOnlyList<ClientMatch> Clients => _clients;

    public IPEndPoint Address => new(IPAddress.Loopback, Server.Port);

    /// <summary>Creates a connection to the server for one more client.</summary>
    public PoorNetwork NewLine(LineQuality quality) => new(_network, quality, _plan.Seed * 100 + ++_connections);

    /// <summary>Adds a client without a picture whose hero moves randomly.</summary>
    public ClientMatch AddClient(INetwork connection, PlayerCredentials credentials)
    {
        var services = LocalMatch.Services(_content) with
        {
            Network = connection,
            Prepare = world => world.AddSystem<WanderSystem>(),
        };
        var flow = new ClientFlowState { Endpoint = Address, PlayerCredentials = credentials };
        _clients.Add(new ClientMatch(ClientWorlds.CreateClientWorld(services, null, flow)));
        return _clients[^1];
    }

    /// <summary>Adds a client without a picture that joins as a guest.</summary>
    public ClientMatch AddClient(LineQuality quality) =>
        AddClient(NewLine(quality), new PlayerCredentials { PlayerId = _connections });

    /// <summary>Returns whether a client has the same players as the server, with the same points and
    /// results.</summary>
    public bool Agrees(MatchView client)
    {
        // The progress in a race is part of its map, which a client unloads for the scenes between the rounds.
        var hasRace = client.World.HasSingleton<RaceCheckpointParent>();
        return ComparableStandings(client).SequenceEqual(ComparableStandings(Server));

        IEnumerable<Standing> ComparableStandings(MatchView view) =>
            view.Standings()
                .OrderBy(player => view.World.Get<Identity>(player.Player).ID)
                .Select(player =>
                    player with
                    {
                        Player = default,
                        IsBot = false,
                        IsOwn = false,
                        Progress = hasRace ? player.Progress : 0,
                    }
                );
    }

    public void Frame(in FrameTime time)
    {
        StepServer(time.Delta);
        foreach (var client in _clients)
            StepClient(client, time.Delta);
    }

    /// <summary>The first half of a frame: time passes, and the server runs the ticks that are due.</summary>
    public void StepServer(float seconds)
    {
        _network.Now += seconds;
        for (_dueTime += seconds; !Server.World.IsDisposed && _dueTime >= Server.Step - 1e-6; _dueTime -= Server.Step)
            Server.Tick();
    }

    public static void StepClient(MatchView client, float seconds)
    {
        var world = client.World;
        if (world.IsDisposed)
            return;
        world.Time = new WorldTime(world.Time.Elapsed + seconds, seconds);
        world.Update();
    }

    public void Dispose()
    {
        foreach (var client in _clients)
            client.World.Dispose();
        Server.Dispose();
    }
}
