using Engine.Hosting;
using Pexa.Platform;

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
        "servers/meta.db",
        "servers/meta.db.good",
    ];

    [Theory]
    [InlineData("deleted")]
    [InlineData("emptied")]
    [InlineData("overwritten")]
    public void No_single_file_of_the_data_folder_costs_a_guest_their_player(string damage)
    {
        using var session = new Session();
        var id = session.Player.PlayerId;
        End();
        var files = Directory
            .GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories)
            .ToDictionary(file => Path.GetRelativePath(DataFolder.Path, file).Replace('\\', '/'), File.ReadAllBytes);
        Assert.Superset(Important.ToHashSet(), files.Keys.ToHashSet());

        // Without this one, the game asks again how to sign in, and who plays as a guest is the same as before.
        foreach (var name in files.Keys.Except(["gamedata/nonRemovableStorage.dat"]))
        {
            Damage(Path.Combine(DataFolder.Path, name));
            session.StartServers();
            session.Start();
            Assert.True(session.Player.PlayerId == id, $"Without {name}, the game began anew.");
            End();
            foreach (var (other, bytes) in files)
                SafeFile.Write(Path.Combine(DataFolder.Path, other), bytes, throughCaches: false);
        }

        void Damage(string file)
        {
            if (damage == "deleted")
                File.Delete(file);
            else
                File.WriteAllBytes(file, damage == "emptied" ? [] : [.. Enumerable.Repeat((byte)0xA5, 200)]);
        }

        void End()
        {
            session.Quit();
            session.StopServers();
        }
    }
}
