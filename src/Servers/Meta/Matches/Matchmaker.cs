using System.Net;
using System.Security.Cryptography;
using Pexa.Common.Match;
using Pexa.Meta.Network;
using Pexa.Servers.Match;
using pexaDTO;

namespace Pexa.Servers;

/// <summary>Puts players into matches in the order in which they come. A match starts when it is full, or when its
/// first player has waited a few seconds; bots fill the seats that are left. If nobody else is online, the match starts
/// at once.</summary>
sealed class Matchmaker : IMatchmaker, IDisposable
{
    const int MatchSize = 12;
    const int SecretLength = 48;

    /// <param name="Party">Players who joined together have the same number above 0; a single player has 0.</param>
    sealed record Search(long PlayerId, Ticket Ticket, WaitingMatch WaitingMatch, int Party);

    /// <summary>A match that still accepts players, since it has not started.</summary>
    sealed class WaitingMatch(string queue)
    {
        public string Queue => queue;
        public IDisposable? Timer { get; set; }
    }

    readonly MetaServer _server;
    MatchHost _host;
    readonly List<Search> _searches = [];
    readonly List<WaitingMatch> _waitingMatches = [];
    int _lastParty;

    public Matchmaker(MetaServer server)
    {
        _server = server;
        _host = NewHost();
        server.PlayerLeft += Leave;
    }

    public bool IsSearching(long playerId) => _searches.Exists(search => search.PlayerId == playerId);

    public IReadOnlyList<Ticket> Join(string queue, IReadOnlyList<long> playerIds)
    {
        foreach (var playerId in playerIds)
            Leave(playerId);

        var waitingMatch = _waitingMatches.Find(candidate =>
            candidate.Queue == queue && SearchesOf(candidate).Count + playerIds.Count <= MatchSize
        );
        if (waitingMatch == null)
        {
            _waitingMatches.Add(waitingMatch = new WaitingMatch(queue));
            var othersMayCome = _server.OnlinePlayers.Except(playerIds).Any();
            StartAfter(waitingMatch, othersMayCome ? _server.Options.MatchWait : TimeSpan.Zero);
        }

        var party = playerIds.Count > 1 ? ++_lastParty : 0;
        Search[] searches = [.. playerIds.Select(playerId => new Search(playerId, NewTicket(), waitingMatch, party))];
        _searches.AddRange(searches);
        if (SearchesOf(waitingMatch).Count == MatchSize)
            StartAfter(waitingMatch, TimeSpan.Zero);
        return [.. searches.Select(search => search.Ticket)];
    }

    public void Leave(long playerId)
    {
        if (_searches.Find(search => search.PlayerId == playerId) is not { } search)
            return;

        _searches.Remove(search);
        if (SearchesOf(search.WaitingMatch).Count == 0 && _waitingMatches.Remove(search.WaitingMatch))
            search.WaitingMatch.Timer?.Dispose();
    }

    /// <summary>Crashes all match servers; the next match gets a new host. This waits for the threads of the matches,
    /// so it must not be called while the server's lock is held.</summary>
    public void Crash()
    {
        _host.Crash();
        _host = NewHost();
    }

    /// <summary>Ends all matches. This waits for their threads, so it must not be called while the server's lock is
    /// held.</summary>
    public void Dispose() => _host.Dispose();

    MatchHost NewHost() => new(_server.Options.Content, _server.Options.MaxMatches);

    static Ticket NewTicket() => new(Guid.NewGuid().ToString(), RandomNumberGenerator.GetHexString(SecretLength));

    List<Search> SearchesOf(WaitingMatch waitingMatch) =>
        _searches.FindAll(search => search.WaitingMatch == waitingMatch);

    void StartAfter(WaitingMatch waitingMatch, TimeSpan delay)
    {
        waitingMatch.Timer?.Dispose();
        waitingMatch.Timer = _server.Timers.After(delay, () => Start(waitingMatch));
    }

    void Start(WaitingMatch waitingMatch)
    {
        _waitingMatches.Remove(waitingMatch);
        MatchPlan? plan = null;
        _host
            .Start(content => plan = PlanOf(waitingMatch, content))
            .ContinueWith(port => ReportResult(waitingMatch, plan?.BattleId ?? "", port.Result), TaskScheduler.Default);
    }

    /// <summary>Plans the match for the players who are searching now. It runs on the match's thread once the content
    /// is loaded, so players who have left in the meantime are not included.</summary>
    MatchPlan PlanOf(WaitingMatch waitingMatch, MatchContent content)
    {
        lock (_server.Gate)
        {
            var searches = SearchesOf(waitingMatch);
            long[] players = [.. searches.Select(search => search.PlayerId)];
            var matches = _server.Matches;
            var level = matches.PickLevel(waitingMatch.Queue, players) ?? "";
            var match = matches.Open(waitingMatch.Queue, level, players);
            return new MatchPlan
            {
                Level = level,
                Seed = (uint)Random.Shared.Next(1, int.MaxValue),
                Queue = waitingMatch.Queue,
                BattleId = $"{match.Id}",
                ServerId = match.Id,
                AllowsCheats = _server.IsTester,
                Listener = new MatchReporter(match),
                Invitations =
                [
                    .. searches.Select(search => new Invitation(
                        search.PlayerId,
                        search.Ticket.Secret,
                        matches.LookOf(search.PlayerId).ToSetup(content),
                        search.Party
                    )),
                ],
            };
        }
    }

    void ReportResult(WaitingMatch waitingMatch, string matchId, int? port)
    {
        lock (_server.Gate)
        {
            if (_server.IsDisposed)
                return;

            var searches = SearchesOf(waitingMatch);
            _searches.RemoveAll(searches.Contains);
            foreach (var search in searches)
                if (port is { } openPort)
                    ReportFound(search, matchId, openPort);
                else
                    ReportFailed(search);
        }
    }

    void ReportFound(Search search, string matchId, int port)
    {
        var found = new MatchmakingFoundState
        {
            TicketSecret = search.Ticket.Secret,
            Ip = IPAddress.Loopback.ToString(),
            Port = port,
        };
        _server.Teams.MatchFound(search.PlayerId, matchId, found.Ip, port);
        _server.Push(
            search.PlayerId,
            MSP.Event.MATCHMAKER_UPDATE,
            new MatchmakingStatusUpdate { TicketId = search.Ticket.Id, Found = found }
        );
    }

    void ReportFailed(Search search)
    {
        var failed = new MatchmakingFailedState
        {
            Message = "No match server is free.",
            Code = (int)RequestErrorCode.MatchmakerIsFailedRequest,
        };
        _server.Push(
            search.PlayerId,
            MSP.Event.MATCHMAKER_UPDATE,
            new MatchmakingStatusUpdate { TicketId = search.Ticket.Id, Failed = failed }
        );
        _server.Teams.SearchFailed(search.PlayerId);
    }
}
