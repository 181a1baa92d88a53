/*
 * Tests how the server replays requests that a client queued while offline. They carry rising ids,
 * and OfflineStateId in the stored player is the last id dealt with. PROCESS_OFFLINE_BATCH stops
 * at a gap or a refusal, while GET_PLAYER, sent at login, goes on past both. Variable makes
 * requests whose effect can be read back from Vars, and Run puts triggers into the server's
 * database to make saving fail.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Kestro.Offline.Proto;
using Microsoft.Data.Sqlite;
using Pexa.Meta.Network;
using Pexa.Servers;
using pexaDTO;
using static Kestro.Tests.BareClient;
using static Pexa.Meta.Network.MSP.Request;
using CommonError = Kestro.Networking.Proto.RequestErrorCode;
using OfflineError = Kestro.Offline.Proto.RequestErrorCode;

namespace Kestro.Tests;

public sealed class ReplayTests : ServerTest
{
    const int Unrecoverable = (int)OfflineError.UnrecoverableOfflineRequestError;

    /// <summary>
    /// The value is the same each time, so a key found in Vars tells which request was applied.
    /// </summary>
    static OfflineRequest Variable(long id, string key) => Queued(id, SET_VAR, new SetVar { Key = key, Val = "1" });

    [Fact]
    public void The_state_that_a_client_sends_is_never_taken_over()
    {
        var batch = new OfflineRequestBatch
        {
            Requests = { Variable(1, "a"), Queued(2, CLAIM_FREE_OFFER, new Int32Value { Value = 2 }) },
            ClientState = new Player { PlayerId = Pip.Id, DisplayName = "Rich Pip" }.ToByteString(),
        };
        // The batch is sent in both ways, but ids 1 and 2 count only once. Free offer 2 pays 30
        // rubies, so 80 is 50 + 30, not 50 + 60.
        Pip.Do(GET_PLAYER, new GetPlayerRequest { OfflineRequestBatch = batch });
        Pip.Do(PROCESS_OFFLINE_BATCH, batch);

        Assert.Equal(
            ("Pip", "1", 2, 80),
            (Pip.Stored.DisplayName, Pip.Stored.Vars["a"], Pip.Stored.OfflineStateId, Balance(Ruby))
        );
        // The client's state is only compared, and the differing fields are logged. The second
        // sending adds no second line.
        Assert.Single(
            Box.Logged(Engine.Hosting.LogLevel.Info),
            line => line.Contains("differs from the client's in: name, wallet")
        );
    }

    [Fact]
    public void While_the_server_cannot_save_it_asks_for_the_same_requests_again()
    {
        var batch = new OfflineRequestBatch { Requests = { Variable(1, "a") } };
        // RAISE(ABORT) gives a constraint error whatever its text says, so this is not the full
        // disk of the next test.
        Run("CREATE TRIGGER full BEFORE UPDATE ON players BEGIN SELECT RAISE(ABORT, 'the disk is full'); END");

        Assert.Equal((int)OfflineError.RecoverableOfflineRequestError, Pip.Try(PROCESS_OFFLINE_BATCH, batch));
        Run("DROP TRIGGER full");
        // The failed try did not count request 1, or this repeat would be skipped as already done.
        Pip.Do(PROCESS_OFFLINE_BATCH, batch);

        Assert.Equal(["a"], Pip.Stored.Vars.Keys);
    }

    [Fact]
    public void On_a_full_disk_offline_requests_wait_without_holding_up_others()
    {
        // A table that has used up its numbers gives the same error as a full disk.
        Run("CREATE TABLE numbers (id INTEGER PRIMARY KEY AUTOINCREMENT)");
        // This is the highest id SQLite has. AUTOINCREMENT matters, since without it SQLite would
        // look for an unused lower number and the insert would succeed.
        Run($"INSERT INTO numbers VALUES ({long.MaxValue})");
        Run("CREATE TRIGGER full BEFORE UPDATE ON players BEGIN INSERT INTO numbers VALUES (NULL); END");

        // The client repeats a batch that ends with an error, and sends nothing else before that.
        Pip.Do(PROCESS_OFFLINE_BATCH, new OfflineRequestBatch { Requests = { Variable(1, "a") } });
        var levelUp = new FandraPassLevelUpRequest { NewLevel = 2, Price = { Amount(Ruby, 40) } };
        // A request made online cannot wait, so it fails at once, while the batch before it was
        // accepted without an error.
        Assert.Equal((int)CommonError.Error, Pip.Try(FANDRA_PASS_LEVEL_UP, levelUp));
        Assert.Equal(0, Pip.Stored.OfflineStateId);

        Pip.Do(PROCESS_OFFLINE_BATCH, new OfflineRequestBatch { Requests = { Variable(2, "b") } });
        Run("DROP TRIGGER full");
        // Only request 3 is sent here, so a and b must come from what the server kept waiting.
        Pip.Do(PROCESS_OFFLINE_BATCH, new OfflineRequestBatch { Requests = { Variable(3, "c") } });
        Assert.Equal(["a", "b", "c"], Pip.Stored.Vars.Keys.Order());
    }

    /// <summary>
    /// Uses a connection of its own to the server's database file, where a trigger also affects the
    /// server's writes.
    /// </summary>
    void Run(string sql)
    {
        using var database = PlayerStore.Connect(Box.PathOf("meta.db"));
        using var command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    [Fact]
    public void A_full_disk_is_told_once_until_something_could_be_saved()
    {
        var told = 0;
        Server.DiskFull += () => told++;

        // 6 is SQLite's code for a locked table and 13 the one for a full disk. The code decides,
        // not the text.
        Server.TellIfDiskFull(new SqliteException("the table is locked", 6));
        Assert.Equal(0, told);
        Server.TellIfDiskFull(new SqliteException("the disk is full", 13));
        Server.TellIfDiskFull(new SqliteException("the disk is full", 13));
        Assert.Equal(1, told);

        // This save succeeds, so the next full disk is told again and the count goes from 1 to 2.
        Pip.Do(PROCESS_OFFLINE_BATCH, new OfflineRequestBatch { Requests = { Variable(1, "a") } });
        Server.TellIfDiskFull(new SqliteException("the disk is full", 13));
        Assert.Equal(2, told);
    }

    [Fact]
    public void A_refusal_keeps_what_came_before_it_and_nothing_of_itself()
    {
        // This ad would pay and count before the missing quest is noticed.
        var halfDone = Queued(2, CONFIRM_AD, new ConfirmAdRequest { Place = AdPlace.AdQuestSkip });
        var ads = Pip.Stored.PlayerAds;
        Assert.Equal(
            Unrecoverable,
            Pip.Try(
                PROCESS_OFFLINE_BATCH,
                new OfflineRequestBatch { Requests = { Variable(1, "a"), halfDone, Variable(3, "b") } }
            )
        );
        Assert.Equal(["a"], Pip.Stored.Vars.Keys);
        // Request 1 counts, 2 was undone along with its ad, and 3 was not tried.
        Assert.Equal((1, ads), (Pip.Stored.OfflineStateId, Pip.Stored.PlayerAds));

        // With testers allowed, the refusal cannot be for lack of permission, and id 2 follows 1,
        // so it is no gap either. Cheats are refused offline as such.
        Server.IsTester = true;
        var cheat = Queued(2, CHEAT_CURRENCIES, new CheatCurrencies { Currencies = { Amount(Ruby, 1000) } });
        Assert.Equal(Unrecoverable, Pip.Try(PROCESS_OFFLINE_BATCH, new OfflineRequestBatch { Requests = { cheat } }));
    }

    [Fact]
    public void A_gap_is_waited_for_until_the_next_login_which_replays_all_that_is_possible()
    {
        var early = new OfflineRequestBatch { Requests = { Variable(2, "b") } };
        Pip.Do(PROCESS_OFFLINE_BATCH, early);
        // Request 2 came without 1, so nothing was applied, though the batch gave no error.
        Assert.Equal(0, Pip.Stored.OfflineStateId);
        Pip.Do(PROCESS_OFFLINE_BATCH, new OfflineRequestBatch { Requests = { Variable(1, "a"), Variable(2, "b") } });
        Assert.Equal(["a", "b"], Pip.Stored.Vars.Keys.Order());

        // So it is when the server had to go back to an older copy of the player.
        var newer = new OfflineRequestBatch { Requests = { Variable(7, "c") } };
        // The stored id is 2, and the login jumps to 7 without waiting for 3 to 6.
        Pip.Do(GET_PLAYER, new GetPlayerRequest { OfflineRequestBatch = newer });
        Assert.Equal(("1", 7), (Pip.Stored.Vars["c"], Pip.Stored.OfflineStateId));

        // However often it is there, a request counts once.
        var rubies = Balance(Ruby);
        var free = Queued(8, CLAIM_FREE_OFFER, new Int32Value { Value = 2 });
        Pip.Do(GET_PLAYER, new GetPlayerRequest { OfflineRequestBatch = new() { Requests = { free, free } } });
        Assert.Equal(rubies + 30, Balance(Ruby));

        var unknownOrder = Queued(9, ACCEPT_PENDING_ORDER, new quibDTO.AcceptOrderRequest { Id = 5 });
        var half = new OfflineRequestBatch { Requests = { unknownOrder, Variable(10, "d") } };
        Assert.Equal(Unrecoverable, Pip.Try(GET_PLAYER, new GetPlayerRequest { OfflineRequestBatch = half }));
        // The login reports the refusal of 9 but still applies 10.
        Assert.Equal(("1", 10), (Pip.Stored.Vars["d"], Pip.Stored.OfflineStateId));
    }

    [Fact]
    public void Claims_of_an_old_season_are_replayed_before_the_new_one_begins_and_the_rest_is_sent_on()
    {
        Pip.Do(FANDRA_PASS_LEVEL_UP, new FandraPassLevelUpRequest { NewLevel = 2, Price = { Amount(Ruby, 40) } });
        // Takes the clock past the end of season 1, to which the queued claim belongs.
        Server.Clock.Advance(TimeSpan.FromDays(28));
        var claim = Queued(
            1,
            FANDRA_PASS_CLAIM_REWARD,
            new FandraPassClaimRewardRequest
            {
                SeasonId = 1,
                Single = new() { Level = 1 },
            }
        );
        Pip.Do(GET_PLAYER, new GetPlayerRequest { OfflineRequestBatch = new() { Requests = { claim } } });

        // The player is already in season 2 at level 0. Another 100 gold waits in orders and comes
        // with AcceptOrders: 400 + 100 = 500.
        Assert.Equal((2, 0, 400), (Pip.Stored.FandraPassSeason.Id, Pip.Stored.FandraPassSeason.Level, Balance(Gold)));
        Pip.AcceptOrders();
        Assert.Equal(500, Balance(Gold));
    }
}
