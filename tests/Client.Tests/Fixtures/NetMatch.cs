using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Pexa.Client.Bootstrap;
using Pexa.Client.Network;
using Pexa.Common.GameFlow;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Hosted;
using Pexa.Servers.Match;

namespace Pexa.Tests;

/// <summary>A match server with the real content and its clients, connected through memory. An error of any system ends
/// the test.</summary>
sealed class NetMatch : IDisposable
{
    public const float Step = 1f / 60;

    readonly GameHost _host = new() { Strict = true };

    public NetMatch(MatchPlan plan, params LineQuality[] lines)
    {
        Hosted = new HostedMatch(new Common.Match.MatchContent(ShownMatch.Folder), plan);
        _host.Add(Hosted);
        foreach (var quality in lines)
        {
            Lines.Add(Hosted.NewLine(quality));
            Hosted.AddClient(Lines[^1], new() { PlayerId = Lines.Count });
        }
    }

    public NetMatch(string level, params LineQuality[] lines)
        : this(new MatchPlan { Level = level, Guests = lines.Length }, lines) { }

    public HostedMatch Hosted { get; }
    public List<PoorNetwork> Lines { get; } = [];
    public MatchServer Server => Hosted.Server;
    public ClientMatch Client => Hosted.Clients[0];

    /// <summary>Raised after each frame.</summary>
    public event Action? Stepped;

    public static NetworkTick Now(World world) => world.Singleton<NetworkTime>().ServerTick;

    public static NetworkClient EndOf(ClientMatch client) => (NetworkClient)client.World.Singleton<NetworkEnd>();

    public static ClientFlowState FlowOf(ClientMatch client) => client.World.Singleton<ClientFlowState>();

    public static Entity HeroOf(World world, Entity player) => world.Get<CharacterLink>(player).CharacterEntity;

    /// <summary>Returns the entity of a player in the server's world.</summary>
    public Entity PlayerWith(long playerId) =>
        Server.Standings().Single(player => Server.World.Get<MetaPlayerId>(player.Player).PlayerId == playerId).Player;

    public void Run(double seconds)
    {
        for (var i = 0; i < Math.Round(seconds / Step); i++)
        {
            _host.RunFrame(Step);
            Stepped?.Invoke();
        }
    }

    public void Until(Func<bool> isSo, double seconds = 60)
    {
        for (var i = 0; i < seconds / Step && !isSo(); i++)
            Run(Step);
        Assert.True(isSo());
    }

    public void UntilPlay()
    {
        Until(() => Server.State == GameFlowState.Play);
        Run(1);
    }

    /// <summary>Cuts a client's line for some seconds, from now on.</summary>
    public void Cut(int client, double seconds) =>
        Lines[client].Quality = Lines[client].Quality with { Cut = (Lines[client].Age, Lines[client].Age + seconds) };

    /// <summary>Lets the round's time run out.</summary>
    public void EndRound()
    {
        Server.World.Singleton<GameFlowData>().EndTime = Now(Server.World).Add(2);
        Until(() => Server.State == GameFlowState.RoundIsOver);
    }

    /// <summary>Lets all human players win the round, and some bots so that there is a next stage.</summary>
    public void LetHumansWin()
    {
        foreach (var (rank, standing) in Server.Standings().OrderBy(player => player.IsBot).Take(4).Index())
            Server.World.Create(new AddScoreRequest { Player = standing.Player, Score = 400 - 100 * rank });
        Run(0.1);
        if (Server.State == GameFlowState.Play)
            EndRound();
    }

    public void Dispose()
    {
        Hosted.Dispose();
        _host.Dispose();
    }
}
