/*
 * Checks that preferences and key chain entries can be read back from disk, also after the file
 * was damaged, locked, unwritable or cut off in the middle of a write. The encryptor takes its key
 * from an install identifier in the key chain, and both stores write under folders that the
 * sandbox sets up. Prefs() and KeyChain() build new objects on the same files, so calling them
 * again plays a restart of the program. xUnit makes a new instance for each test, which gives each
 * one its own sandbox.
 */
using Engine.Hosting;
using Kestro.Encryption;
using Kestro.KeyChain;
using Kestro.Libs.IO;
using Pexa.Platform;
using Quorl;

namespace Kestro.Tests;

public sealed class PreferenceTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly PexaGuidKeyEncryptor _encryptor;

    /// <summary>
    /// Field initializers run before this body, so _box already exists when KeyChain() asks it for
    /// a path.
    /// </summary>
    public PreferenceTests() => _encryptor = new(new GuidContainer(KeyChain()));

    public void Dispose() => _box.Dispose();

    KeyChainStorage KeyChain() =>
        new(new KeyChainStandalone(_box.PathOf("keychain"), new Encryptor(LocalKeys.Get("keychain"))));

    PexaPlayerPrefsJSON Prefs() => new(new LocalPrefsIoController(_encryptor));

    [Fact]
    public void Values_last_once_they_are_saved()
    {
        var prefs = Prefs();
        prefs.SetInt("int", 5);
        prefs.SetFloat("float", 0.5f);
        prefs.SetLong("long", long.MaxValue);
        prefs.SetString("date", "2026-12-26T10:00:00+05:00");
        prefs.SetLastCurrencyAnimationValue(3, 77);
        prefs.SetLastEquippedPickup(5);
        // Nothing saves after this line, so the second object must read false here, while the
        // values set above it are already on disk.
        prefs.SetBool("later", true);
        var again = Prefs();
        Assert.Equal(
            ("5", 5L, 0.5f, long.MaxValue),
            (again.GetString("int"), again.GetLong("int"), again.GetFloat("float"), again.GetLong("long"))
        );
        Assert.Equal(5, again.GetLastEquippedPickup(defaultValue: 0));
        Assert.Equal((77L, false), (again.GetLong("currency_animation_key_3"), again.GetBool("later")));
        Assert.Equal("2026-12-26T10:00:00+05:00", again.GetString("date"));
        Assert.True(again.GetBool("date", true));
        // No save is asked for, yet the next Prefs() must miss the key: deleting writes by itself.
        again.DeleteKey("int");
        Assert.False(Prefs().HasKey("int"));
        Assert.DoesNotContain("currency", File.ReadAllText(EnginePathsUtil.GameDataCombine("playerPrefsStore.dat")));

        var typed = new PlayerPrefsTypedStorage(prefs);
        typed.CreateAccessor<bool>("typed").SetValue(true, false);
        typed.CreateAccessor<int[]>("list").SetValue([1, 2], false);
        Assert.True(typed.CreateAccessor<bool>("typed").GetValue());
        Assert.Equal([1, 2], typed.CreateAccessor<int[]>("list").GetValue()!);
    }

    [Fact]
    public void A_value_that_cannot_be_written_counts_and_is_written_with_the_next()
    {
        // A folder with the file's name makes the write fail. It must stay empty, because Delete()
        // below is not recursive.
        var obstacle = Directory.CreateDirectory(EnginePathsUtil.GameDataCombine("playerPrefsStore.dat"));
        var prefs = Prefs();

        prefs.SetInt("first", 1, saveNow: true);
        Assert.Equal(1, prefs.GetInt("first"));
        Assert.Single(_box.Logged(LogLevel.Error));

        obstacle.Delete();
        // The second save writes the whole store, so it also brings the first value to disk.
        prefs.SetInt("second", 2, saveNow: true);
        Assert.Equal((1, 2), (Prefs().GetInt("first"), Prefs().GetInt("second")));
    }

    [Fact]
    public void Preferences_that_another_program_holds_now_are_there_later()
    {
        Prefs().SetInt("level", 5, saveNow: true);

        // With the file and its copy both locked there is nothing to read. The constructor must
        // throw instead of starting empty.
        using (Held(EnginePathsUtil.GameDataPath))
        using (Held(EnginePathsUtil.GameDataCopiesPath))
            Assert.Throws<IOException>(Prefs);
        Assert.Equal(5, Prefs().GetInt("level"));

        // FileMode.Open fails on a missing file, so this also proves that the save left a copy in
        // the copies folder.
        static FileStream Held(string folder) =>
            new(
                Path.Combine(folder, PlayerPrefsJSON.PLAYERPREFS_FILE_NAME),
                FileMode.Open,
                FileAccess.Read,
                FileShare.None
            );
    }

    [Fact]
    public void Plain_preferences_need_no_key_and_leave_the_encrypted_ones_alone()
    {
        Prefs().SetInt("level", 1, saveNow: true);
        new PlayerPrefsOriginal().SetInt("level", 2, saveNow: true);
        Assert.Equal((1, 2), (Prefs().GetInt("level"), new PlayerPrefsOriginal().GetInt("level")));
    }

    [Fact]
    public void The_install_keeps_its_name()
    {
        var guid = new GuidContainer(KeyChain());
        Assert.Equal(guid.Guid, new GuidContainer(KeyChain()).Guid);
        // Written through another object than the one guid holds. The entry must survive when guid
        // later stores a new identifier.
        KeyChain().Set("world", "W1");
        var old = guid.Guid;
        guid.Clear();
        Assert.NotEqual(old, guid.Guid);
        Assert.Equal(
            ("W1", "", guid.Guid),
            (KeyChain().Get("world"), KeyChain().Get("missing"), KeyChain().Get("guid"))
        );
    }

    [Fact]
    public void A_damaged_file_is_set_aside_and_its_copy_takes_its_place()
    {
        Prefs().SetInt("int", 5, true);
        var file = EnginePathsUtil.GameDataCombine("playerPrefsStore.dat");
        var good = File.ReadAllBytes(file);
        // Without its last three bytes the file is unreadable, so the 5 below has to come from the
        // copy.
        File.WriteAllBytes(file, good[..^3]);
        Assert.Equal(5, Prefs().GetInt("int"));
        Assert.Equal(good[..^3], File.ReadAllBytes(file + ".damaged"));

        Mutations.Feed(
            good,
            10_000,
            bytes =>
            {
                File.WriteAllBytes(file, bytes);
                Assert.True(Prefs().GetInt("int") == 5);
            }
        );
        // With no copy left, a damaged file gives empty preferences and no exception.
        Directory.Delete(EnginePathsUtil.GameDataCopiesPath, recursive: true);
        File.WriteAllBytes(file, good[..^3]);
        Assert.False(Prefs().HasKey("int"));
        var guid = new GuidContainer(KeyChain()).Guid;
        var chain = File.ReadAllBytes(_box.PathOf("keychain"));
        Mutations.Feed(
            chain,
            2_000,
            bytes =>
            {
                File.WriteAllBytes(_box.PathOf("keychain"), bytes);
                Assert.Equal(guid, new GuidContainer(KeyChain()).Guid);
            }
        );
    }

    [Fact]
    public void A_writer_that_is_killed_leaves_the_old_file_or_the_new_one()
    {
        EndedWriter.KillOften(
            _box,
            "whole files",
            "file",
            () =>
            {
                // A complete file holds one character 1,048,576 times, so a short or mixed file
                // fails the comparison.
                var text = File.ReadAllText(_box.PathOf("file"));
                Assert.Equal(new string(text[0], 1 << 20), text);
            }
        );
        SafeFile.RemoveLeftovers(_box.Folder, TimeSpan.Zero);
        Assert.Empty(Directory.GetFiles(_box.Folder, "*.new"));
    }
}
