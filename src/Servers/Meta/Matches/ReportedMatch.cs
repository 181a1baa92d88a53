using Pexa.Server.Dto;

namespace Pexa.Servers;

/// <summary>A match whose rounds are reported one by one. Each player is paid when their last round ends or when they
/// leave. Who comes back after that gets only what is missing to their new result. Any thread may call it.</summary>
public sealed class ReportedMatch
{
    readonly MetaServer _server;
    readonly Dictionary<long, MatchRecord> _playing;
    readonly List<string> _journal = [];
    readonly HashSet<long> _entered = [];
    readonly double? _minutesUntilPlayed;
    int _lastRound;

    internal ReportedMatch(MetaServer server, long id, string queue, string level, Dictionary<long, int> heroes)
    {
        _server = server;
        Id = id;
        _playing = heroes.ToDictionary(hero => hero.Key, hero => new MatchRecord(queue, level, hero.Value));
        _journal.Add($"Match {id} of {queue} plays {level} with the players {string.Join(", ", heroes.Keys)}.");
        _minutesUntilPlayed = server.Rules.Find<double?>("minutesUntilPlayed", level);
    }

    public long Id { get; }

    internal string Journal => string.Join('\n', _journal);

    /// <summary>Notes that a player has got into the level. Only then can the training count as played without a finished
    /// round.</summary>
    public void Enter(long playerId)
    {
        lock (_server.Gate)
            if (_entered.Add(playerId) && _minutesUntilPlayed is { } minutes)
                _server.Timers.After(TimeSpan.FromMinutes(minutes), () => CountAsPlayed(playerId));
    }

    /// <summary>Adds the results of a round for the players who finished it themselves. The counters are those of this
    /// round alone. The match ends for players who have not qualified, and after the last round for everybody; whoever
    /// qualifies in the last round has won.</summary>
    public void Report(RoundResult round)
    {
        lock (_server.Gate)
        {
            _journal.Add(round.ToString());
            _lastRound = round.Round;
            foreach (var stats in round.PlayerStats)
            {
                if (!_playing.TryGetValue(stats.PlayerId, out var record))
                    continue;
                record.Add(stats);
                if (round.Last)
                    End(stats.PlayerId, stats.IsPassed ? MatchOutcome.Won : MatchOutcome.Final);
                else if (!stats.IsPassed)
                    End(stats.PlayerId, MatchOutcome.Out);
                else
                    Change(stats.PlayerId, call => call.Notes.UnpaidMatch = record);
            }
        }
    }

    /// <summary>Pays a player who has left for the rounds that they have played; the training counts as played if
    /// they have been in it. It does nothing if the match is over for them.</summary>
    public void Leave(long playerId)
    {
        lock (_server.Gate)
        {
            if (!_playing.TryGetValue(playerId, out var record))
                return;
            var hasTrained = _minutesUntilPlayed != null && _entered.Contains(playerId);
            var outcome = record.HasPlayed || hasTrained ? MatchOutcome.Out : MatchOutcome.Left;
            End(playerId, outcome);
            _playing[playerId] = record.ForComeback(outcome);
        }
    }

    /// <summary>Notes the match with the player, so that it is booked even if this server is killed.</summary>
    void CountAsPlayed(long playerId)
    {
        if (_playing.TryGetValue(playerId, out var record) && record.Paid == MatchOutcome.Left)
            Change(playerId, call => call.Notes.UnpaidMatch = record);
    }

    void End(long playerId, MatchOutcome outcome)
    {
        if (!_playing.Remove(playerId, out var record))
            return;
        _journal.Add($"Player {playerId}: {outcome}.");
        var round = _lastRound;
        Change(playerId, call => MatchResults.Book(call, record, outcome, round));
    }

    void Change(long playerId, Action<MetaCall> change)
    {
        if (!_server.IsDisposed)
            _server.AfterSave(() => MatchResults.Change(_server, playerId, change));
    }
}
