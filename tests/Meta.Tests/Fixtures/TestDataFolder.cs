using Engine.Hosting;
using Engine.Input;
using Kestro.Encryption;
using Newtonsoft.Json;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

/// <summary>An empty data folder for one test. All tests share one pair of keys for archives, because making them is
/// slow.</summary>
sealed class TestDataFolder : IDisposable
{
    static readonly Lazy<string> Keys = new(() => JsonConvert.SerializeObject(ArchiveKeys.Create()));

    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("pexa-test-");
    readonly IDisposable _use;

    public TestDataFolder()
    {
        _use = DataFolder.Use(_folder.FullName);
        SafeFile.Write(LocalKeys.PathOf("configuration.json"), Keys.Value, throughCaches: false);
    }

    /// <summary>Runs an action, and then restores the files of the game as they were before. The servers' files keep
    /// their changes.</summary>
    public void WithoutWriting(Action action)
    {
        var before = GameFiles().ToDictionary(path => path, File.ReadAllBytes);
        action();
        foreach (var path in GameFiles().Except(before.Keys))
            File.Delete(path);
        foreach (var (path, bytes) in before)
            SafeFile.Write(path, bytes, throughCaches: false);
    }

    public void Dispose()
    {
        _use.Dispose();
        _folder.Delete(recursive: true);
    }

    List<string> GameFiles() =>
        [
            .. Directory
                .GetFiles(_folder.FullName, "*", SearchOption.AllDirectories)
                .Where(path => !path.StartsWith(DataFolder.Require("servers"), StringComparison.Ordinal)),
        ];
}
