using Engine.Hosting;
using Pexa.Meta.Network;
using pexaDTO;

namespace Pexa.Servers;

static class MatchResults
{
    static readonly TimeSpan RetryPause = TimeSpan.FromSeconds(1);

    sealed record Earnings(
        Loot Loot,
        int Rating,
        Dictionary<string, int> Counters,
        Dictionary<string, string> Variables
    );

    /// <summary>Pays for the matches that went on when the server was killed. Whoever was in one is paid for the rounds
    /// that they had played.</summary>
    public static void PayInterrupted(MetaServer server)
    {
        foreach (var playerId in server.Players.FindInUnpaidMatches())
            Change(server, playerId, call => Book(call, call.Notes.UnpaidMatch!, MatchOutcome.Out, round: 0));
    }

    /// <summary>Changes a player. An error is only logged, because it must not hold up other players. While the disk is
    /// full, the change waits until there is room. Later changes wait behind it, so that none is overtaken.</summary>
    public static void Change(MetaServer server, long playerId, Action<MetaCall> change)
    {
        var unsaved = server.Matches.Unsaved;
        unsaved.Enqueue((playerId, change));
        if (unsaved.Count == 1)
            SaveWaiting(server);
    }

    static void SaveWaiting(MetaServer server)
    {
        if (!TrySaveWaiting(server))
            server.Timers.After(RetryPause, () => SaveWaiting(server));
    }

    /// <summary>Saves the changes that wait for room on the disk. Returns false if there is still too little for
    /// all.</summary>
    public static bool TrySaveWaiting(MetaServer server)
    {
        var unsaved = server.Matches.Unsaved;
        while (unsaved.TryPeek(out var next))
        {
            if (!TryChange(server, next.PlayerId, next.Change))
                return false;
            unsaved.Dequeue();
        }
        return true;
    }

    /// <summary>Returns false if nothing was saved because the disk is full.</summary>
    static bool TryChange(MetaServer server, long playerId, Action<MetaCall> change)
    {
        var isSaved = false;
        try
        {
            server.Change(
                playerId,
                call =>
                {
                    server.AfterSave(() => isSaved = true);
                    change(call);
                }
            );
            return true;
        }
        catch (Exception error)
        {
            if (!isSaved && server.TellIfDiskFull(error))
            {
                Log.Once(
                    LogLevel.Warning,
                    $"The latest changes of player {playerId} are saved once there is room on the disk."
                );
                return false;
            }
            Log.Error($"A change of player {playerId} could not be saved: {error.Message}");
            return true;
        }
    }

    /// <summary>Pays a player for a match, and sends the two events that the client waits for: first the player with
    /// the old state of the quests, then the quests with their new progress.</summary>
    public static void Book(MetaCall call, MatchRecord record, MatchOutcome outcome, int round)
    {
        call.Notes.UnpaidMatch = null;
        Days.Start(call);
        if (outcome != MatchOutcome.Left)
        {
            Pay(call, record, outcome);
            PayDailyReward(call, record.Queue);
            Promos.Refresh(call);
        }
        var status = outcome switch
        {
            MatchOutcome.Left => PlayerBattleStatus.Left,
            MatchOutcome.Won => PlayerBattleStatus.Won,
            _ => PlayerBattleStatus.Lost,
        };
        call.Push(
            MSP.Event.PVP_BATTLE_RESULT_EVENT,
            new PvpBattleResult
            {
                Status = status,
                Round = round,
                UpdatedPlayer = call.Player,
            }
        );
        call.ResendQuests();
    }

    static void Pay(MetaCall call, MatchRecord record, MatchOutcome outcome)
    {
        var request = new
        {
            outcome = NameOf(outcome),
            paid = record.Paid == MatchOutcome.Left ? null : NameOf(record.Paid),
            queue = record.Queue,
            level = record.Level,
            hero = record.HeroId,
            playerProgress = call.Progress,
        };
        var earnings = call.Rules.Call<Earnings>("matchReward", request);
        if (!earnings.Loot.Equals(new Loot()))
            Orders.Create(call, AssetsChangeReason.BattleReward, earnings.Loot);
        foreach (var (counter, amount) in record.Counters.Concat(earnings.Counters))
            call.Count(counter, amount);
        foreach (var (name, value) in earnings.Variables)
            call.Player.Vars[name] = value;

        var hasWon = outcome == MatchOutcome.Won;
        var newMatches = record.Paid == MatchOutcome.Left ? 1 : 0;
        var battles = call.Player.BattleData;
        battles.NumberOfGames += newMatches;
        battles.LoseStreak = hasWon ? 0 : battles.LoseStreak + newMatches;
        battles.BattleRating = Math.Max(0, battles.BattleRating + earnings.Rating);

        var statistics = call.Notes.Statistics;
        statistics.Matches += newMatches;
        statistics.Victories += hasWon ? 1 : 0;
        statistics.Kills += record.Kills;
        statistics.Knockouts += record.Knockouts;
    }

    /// <summary>The name that the rule scripts have for an outcome.</summary>
    static string NameOf(MatchOutcome outcome) => outcome.ToString().ToLowerInvariant();

    static void PayDailyReward(MetaCall call, string queue)
    {
        var loot = call.Rules.Call<Loot>("getQueueOneTimeReward", queue);
        if (loot.Equals(new Loot()))
            return;
        var entry = call.Player.BattleData.OneTimeRewards.FindOrAdd(
            entry => entry.Queue == queue,
            () => new BattleOneTimeReward { Queue = queue }
        );
        if (!Days.IsDue(call, entry.NextRewardTime))
            return;
        entry.NextRewardTime = Days.Next(call);
        Orders.Create(call, AssetsChangeReason.BattleOneTimeReward, loot);
    }
}
