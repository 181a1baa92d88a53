/*
 * Damages the files that a game keeps on disk and checks that the player, their agreement to the
 * terms and the keys survive. The first test ends the game and its servers, copies the whole data
 * folder into memory, and then damages one file at a time, starts again, checks and puts the files
 * back. The others lock the stored login for a while and falsify a key digit by digit. Files are
 * changed only while the game is not running.
 */
using Engine.Hosting;
using Kestro.Encryption;
using Kestro.Json;
using Kestro.KeyChain;
using Kestro.Utils;
using Newtonsoft.Json.Linq;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.Tests;

public sealed class DataFileTests
{
    /// <summary>Files of which the player would notice the loss, unless something makes up for it. All others are tried
    /// as well.</summary>
    static readonly string[] Important =
    [
        "keyChainStore.dat",
        "keys/account-tokens.key",
        "keys/configuration.json",
        "gamedata/Configs/archive.bytes",
        "gamedata/User/Offline/requests.dat",
        "gamedata/playerPrefsStore.dat",
        "gamedata/nonRemovableStorage.dat",
        "servers/meta.db",
        "servers/meta.db.good",
    ];

    [Theory]
    [InlineData("deleted")]
    [InlineData("emptied")]
    [InlineData("overwritten")]
    [InlineData("locked")]
    public void No_single_file_of_the_data_folder_costs_a_guest_their_player(string damage)
    {
        // Locking works through Unix file modes, which don't stop a privileged process. The case
        // would then pass without having tested anything.
        Assert.SkipWhen(
            damage == "locked" && (OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess),
            "This user may read every file."
        );
        using var session = new Session();
        var id = session.Player.PlayerId;
        session.Get<PlayerPrefsBase>().SetPrivacyPolicyAgreed(true);
        End();
        // Names are relative and use forward slashes, so that they match those in Important on any
        // platform.
        var files = Directory
            .GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories)
            .ToDictionary(file => Path.GetRelativePath(DataFolder.Path, file).Replace('\\', '/'), File.ReadAllBytes);
        // Makes sure that the important files exist at all. One that was renamed would otherwise
        // drop out of the trial unnoticed.
        Assert.Superset(Important.ToHashSet(), files.Keys.ToHashSet());

        // While the players themselves can't be read, the game says so and doesn't start.
        foreach (var name in files.Keys.Where(name => damage != "locked" || name != "servers/meta.db"))
        {
            Damage(Path.Combine(DataFolder.Path, name));
            session.StartServers();
            session.Start();
            Assert.True(session.Player.PlayerId == id, $"Without {name}, the game began anew.");
            Assert.True(
                session.Get<PlayerPrefsBase>().GetPrivacyPolicyAgreed(),
                $"Without {name}, the terms are to be read again."
            );
            End();
            // Writes back all the copied files, not just the damaged one, because a start may
            // change others. Otherwise the damage of several rounds could add up.
            foreach (var (other, bytes) in files)
                SafeFile.Write(Path.Combine(DataFolder.Path, other), bytes, throughCaches: false);
        }

        void Damage(string file)
        {
            // Emptied leaves 0 bytes, overwritten 200 equal ones, whatever the length was before.
            if (damage == "deleted")
                File.Delete(file);
            else if (damage == "locked" && !OperatingSystem.IsWindows())
                File.SetUnixFileMode(file, UnixFileMode.None);
            else
                File.WriteAllBytes(file, damage == "emptied" ? [] : [.. Enumerable.Repeat((byte)0xA5, 200)]);
        }

        void End()
        {
            session.Quit();
            session.StopServers();
        }
    }

    [Fact]
    public void A_login_that_can_not_be_read_now_is_there_again_as_soon_as_it_can()
    {
        Assert.SkipWhen(
            OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess,
            "This user may read every file."
        );
        using var session = new Session();
        var id = session.Player.PlayerId;
        var login = session.Get<KeyChainBinding>().KeyChainPath;
        session.Quit();

        Allow(UnixFileMode.None);
        // The start must fail here. If it went on with a new guest instead, the old login could be
        // replaced and lost.
        Assert.ThrowsAny<UnauthorizedAccessException>(session.Start);
        Allow(UnixFileMode.UserRead | UnixFileMode.UserWrite);
        session.Start();

        Assert.Equal(id, session.Player.PlayerId);

        void Allow(UnixFileMode mode)
        {
            // The copy is locked too, or the game could simply fall back on it.
            foreach (var file in (string[])[login, $"{login}.good"])
                if (!OperatingSystem.IsWindows())
                    File.SetUnixFileMode(file, mode);
        }
    }

    [Fact]
    public void A_key_with_one_wrong_digit_gives_way_to_its_copy()
    {
        using var folder = new TestDataFolder();
        var file = LocalKeys.PathOf("payments.key");
        var key = LocalKeys.Get("payments");
        var text = File.ReadAllText(file);

        for (var i = 0; i < text.Length; i++)
        {
            // Puts a 1 in place of a 0 and a 0 in place of anything else. The text thus differs in
            // exactly one character and keeps its length.
            File.WriteAllText(file, $"{text[..i]}{(text[i] == '0' ? '1' : '0')}{text[(i + 1)..]}");
            Assert.Equal(key, LocalKeys.Get("payments"));
        }
        // The loop ended with a wrong last character in the file, so equal text shows that Get
        // also repaired the file.
        Assert.Equal(text, File.ReadAllText(file));
    }
}
