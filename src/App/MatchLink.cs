/*
 * Decides in its constructor how the client reaches a server, and offers the outcome as Network
 * and LaunchOptions. With --connect it opens a UDP network to the given address and takes the
 * player's id from GuestId. Otherwise it starts a HostedMatch in this process, adds the other
 * clients to it and plays as player 1. Only one of _guest and _hosted is set, and Dispose and the
 * figures go by which one it is.
 */
using System.Net;
using Engine.Hosting;
using Engine.Netcode;
using Pexa.Client.Bootstrap;
using Pexa.Common.Match;
using Pexa.Common.Network;
using Pexa.Hosted;
using Pexa.Servers.Match;

namespace Pexa.App;

/// <summary>Connects to the server that the command line names: one in another process, or one that is hosted here
/// together with the other clients.</summary>
sealed class MatchLink : IDisposable
{
    readonly GameHost _host;
    readonly HostedMatch? _hosted;
    readonly GuestId? _guest;
    readonly IPEndPoint _server;
    readonly long _playerId;

    public MatchLink(StageTools tools, MatchContent content)
    {
        _host = tools.Host;
        var options = tools.Options;
        if (options.Connect is { } server)
        {
            _server = server;
            _guest = new GuestId(DataFolder.Path);
            _playerId = _guest.Value;
            // With --net, the UDP network is wrapped in one that worsens the line, and the seed of
            // the run is passed to it.
            Network = options.Net is { } quality
                ? new PoorNetwork(new UdpNetwork(), quality, options.Seed)
                : new UdpNetwork();
            return;
        }

        // Hosted is 0 if the link was made only because the level has teams, so at least one guest
        // is planned for. With --hosted 3 there are three guests: this client, and two that the
        // loop below adds.
        _hosted = new HostedMatch(
            content,
            new MatchPlan
            {
                Level = options.Level ?? "",
                Seed = options.Seed,
                Guests = Math.Max(1, options.Hosted),
                AllowsCheats = options.Tester,
            }
        );
        _server = _hosted.Address;
        _playerId = 1;
        var line = options.Net ?? new LineQuality();
        Network = _hosted.NewLine(line);

        // Only the first client's line is cut: the match goes on for the others.
        for (var i = 1; i < options.Hosted; i++)
            _hosted.AddClient(line with { Cut = default });
        _host.Add(_hosted);
    }

    public INetwork Network { get; }

    public ClientGameLaunchOptions LaunchOptions =>
        new()
        {
            IPAddress = _server.Address.ToString(),
            Port = (ushort)_server.Port,
            PlayerCredentials = new PlayerCredentials { PlayerId = _playerId },
        };

    /// <summary>True if all clients that are hosted here have seen the end of the match, or have failed.</summary>
    public bool AreOthersDone =>
        _hosted == null || _hosted.Clients.All(static client => client.IsOver || client.Failure != null);

    /// <summary>
    /// The world of the match must hold a NetworkClient as its NetworkEnd, or the cast throws.
    /// Shares keep four decimals, as whole numbers would turn nearly all of them into 0 or 1. The
    /// standings can be compared only if the other clients run here, and this match is compared
    /// along with theirs.
    /// </summary>
    public void AddFigures(ClientMatch match, Dictionary<string, object> figures)
    {
        var line = ((NetworkClient)match.World.Singleton<NetworkEnd>()).Statistics;
        figures["snapshotBytes"] = Math.Round(line.MeanSnapshotBytes);
        figures["upBytesPerSecond"] = Math.Round(line.UpBytesPerSecond);
        figures["correctedShare"] = Math.Round(line.CorrectedShare, 4);
        figures["lateCommandShare"] = Math.Round(line.LateCommandShare, 4);
        figures["replayedTicks"] = Math.Round(line.MeanReplayedTicks, 1);
        if (_hosted != null)
            figures["standingsAgree"] = _hosted.Clients.Append(match).All(_hosted.Agrees);
    }

    public void Dispose()
    {
        _guest?.Dispose();
        if (_hosted == null)
            return;
        _host.Remove(_hosted);
        _hosted.Dispose();
    }
}
