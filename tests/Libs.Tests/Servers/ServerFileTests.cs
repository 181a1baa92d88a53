/*
 * Checks what PlayerStore and EventJournal leave on disk, and how a store starts from damaged,
 * blocked or vanished files. Most tests first call SavePlayer, which commits one player and closes
 * its store again, then spoil the files by hand and open a second store on the same path. The
 * store is expected to put a damaged database aside with the suffix .damaged and to restore from
 * the copy with the suffix .good.
 */
using Engine.Hosting;
using Newtonsoft.Json.Linq;
using Pexa.Servers;
using pexaDTO;

namespace Kestro.Tests;

/// <summary>The files that the stand-in server keeps between its runs.</summary>
public sealed class ServerFileTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    string Database => _box.PathOf("meta.db");

    [Theory]
    [InlineData("cut", 6000, 0)]
    [InlineData("emptied", 0, 0)]
    [InlineData("overwritten", null, 0)]
    [InlineData("overwritten in a later page", null, 5000)]
    public void A_damaged_database_gives_way_to_its_last_good_copy(string _, int? length, int damageAt)
    {
        SavePlayer("Pip");
        using (var file = File.OpenWrite(Database))
        {
            // A null length keeps the size and turns on the 9000 bytes of 0xA5 below; a number
            // cuts the file and writes nothing more. With damageAt 5000 the write covers bytes
            // 5000 to 13999, so the start of the file still looks whole.
            file.SetLength(length ?? file.Length);
            file.Position = damageAt;
            file.Write([.. Enumerable.Repeat((byte)0xA5, length == null ? 9000 : 0)]);
        }

        using (var players = new PlayerStore(Database))
        {
            Assert.Equal("Pip", players.Load(1)?.Player.DisplayName);
            Assert.InRange(players.Restored!.CopiedAt!.Value, DateTime.Now.AddMinutes(-5), DateTime.Now);
        }
        Assert.True(File.Exists($"{Database}.damaged"));
        // The restored database is whole again, so the next opening reports no restore.
        using (var players = new PlayerStore(Database))
            Assert.Null(players.Restored);
    }

    [Fact]
    public void Only_their_owner_can_read_the_players_and_their_copy()
    {
        SavePlayer("Pip");
        foreach (var file in new[] { Database, $"{Database}.good" })
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }

    [Fact]
    public void Without_a_good_copy_all_begin_anew_and_the_damaged_database_is_kept()
    {
        SavePlayer("Pip");
        foreach (var file in new[] { Database, $"{Database}.good" })
            File.WriteAllText(file, "no database");

        using var players = new PlayerStore(Database);

        Assert.Null(players.Load(1));
        // A result without CopiedAt means a fresh start, whereas Restored is null when the
        // database was fine.
        Assert.Equal(new RestoredPlayers(CopiedAt: null), players.Restored);
        Assert.Equal("no database", File.ReadAllText($"{Database}.damaged"));
    }

    [Fact]
    public void A_database_that_cannot_be_opened_is_told_with_its_folder()
    {
        Directory.CreateDirectory(Database); // stands for a file of another user, which root could open

        var trouble = Assert.Throws<LockedFolderException>(() => new PlayerStore(Database));

        Assert.Equal(_box.Folder, trouble.Folder);
    }

    [Fact]
    public void Players_are_served_on_when_their_folder_is_gone()
    {
        var folder = _box.PathOf("servers");
        using var players = new PlayerStore(Path.Combine(folder, "meta.db"));
        Directory.Delete(folder, recursive: true);

        // The store is still open while its folder is gone: none of these three calls may throw,
        // and together they log one warning.
        players.NewPlayerId();
        players.Commit();
        players.UpdateCopy();

        Assert.Contains("can't be brought up to date", Assert.Single(_box.Logged(LogLevel.Warning)));
    }

    [Fact]
    public void The_journal_of_events_keeps_the_latest_and_writes_none_twice()
    {
        var path = _box.PathOf("events.jsonl");
        var journal = new EventJournal(path, largestFile: 10_000);
        // Even written as bare {"cid":1}, a thousand such events need more than 10,000 bytes, so
        // older lines have to go. The lower bound of 1000 bytes below catches a journal that drops
        // nearly everything.
        for (var id = 1; id <= 1000; id++)
            journal.Add(1, new JObject { ["cid"] = id });
        var lines = File.ReadAllLines(path);
        Assert.InRange(new FileInfo(path).Length, 1000, 10_000);
        Assert.Contains("1000", lines[^1]);

        new EventJournal(path).Add(1, new JObject { ["cid"] = 1000 });

        Assert.Equal(lines, File.ReadAllLines(path));
    }

    /// <summary>
    /// The tests load this player as number 1, so they rely on a new database giving out 1 first.
    /// </summary>
    void SavePlayer(string name)
    {
        using var players = new PlayerStore(Database);
        players.Save(
            new StoredPlayer(new Player { PlayerId = players.NewPlayerId(), DisplayName = name }, new PlayerNotes())
        );
        players.Commit();
    }
}
