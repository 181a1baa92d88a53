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

/// <summary>A match server and its clients on one thread, joined through memory. Whoever runs frames steps them all,
/// and the same seed gives the same match, lost packets included.</summary>
public sealed class HostedMatch : IFrameStep, IDisposable
{
    readonly MatchContent _content;
    readonly MatchPlan _plan;
    readonly MemoryNetwork _network = new();
    readonly List<ClientMatch> _clients = [];
    uint _lines;
    double _due;

    public HostedMatch(MatchContent content, MatchPlan plan)
    {
        _content = content;
        _plan = plan;
        Server = new MatchServer(content, plan, _network);
    }

    public MatchServer Server { get; }

    /// <summary>Those that were made here, and are stepped here.</summary>
    public IReadOnlyList<ClientMatch> Clients => _clients;

    public IPEndPoint Address => new(IPAddress.Loopback, Server.Port);

    /// <summary>A way to the server for one more client.</summary>
    public PoorNetwork NewLine(LineQuality quality) => new(_network, quality, _plan.Seed * 100 + ++_lines);

    /// <summary>A client that nobody sees, whose hero runs about by chance.</summary>
    public ClientMatch AddClient(INetwork line, PlayerCredentials credentials)
    {
        var services = LocalMatch.Services(_content) with
        {
            Network = line,
            Prepare = world => world.AddSystem<WanderSystem>(),
        };
        var flow = new ClientFlowState { Endpoint = Address, PlayerCredentials = credentials };
        _clients.Add(new ClientMatch(ClientWorlds.CreateClientWorld(services, null, flow)));
        return _clients[^1];
    }

    /// <summary>Such a client for a guest's place.</summary>
    public ClientMatch AddClient(LineQuality quality) =>
        AddClient(NewLine(quality), new PlayerCredentials { PlayerId = _lines });

    /// <summary>A client has the players as the server has them, with the same points and outcome.</summary>
    public bool Agrees(MatchView client)
    {
        // How far a race has come is part of its map, which a client leaves for the scenes between the rounds.
        var hasRace = client.World.HasSingleton<RaceCheckpointParent>();
        return Told(client).SequenceEqual(Told(Server));

        IEnumerable<Standing> Told(MatchView view) =>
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
        for (_due += seconds; !Server.World.IsDisposed && _due >= Server.Step - 1e-6; _due -= Server.Step)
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
