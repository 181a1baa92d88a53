using Engine.Hosting;
using Kestro.Threading;

namespace Kestro.Tests;

/// <summary>What a test needs of a running program: frames that it runs by hand, a main thread, an empty data folder,
/// and the lines that were logged.</summary>
public sealed class Sandbox : IDisposable
{
    readonly string _formerFolder = DataFolder.Path,
        _formerFolderOfUser = DataFolder.OfUser;
    readonly List<LogLine> _lines = [];

    public Sandbox()
    {
        DataFolder.Path = DataFolder.OfUser = Folder;
        Log.Silent = true;
        Log.Written += Keep;
        KestroSynchronizationContext.InitInternal();
    }

    public GameHost Host { get; } = new() { Strict = true };

    /// <summary>The data folder. It is in memory if the system has such a folder, because the tests flush thousands of
    /// files.</summary>
    public string Folder { get; } =
        Directory
            .CreateDirectory(
                Path.Combine(
                    Directory.Exists("/dev/shm") ? "/dev/shm" : Path.GetTempPath(),
                    $"pexa-libs-{Guid.NewGuid():N}"
                )
            )
            .FullName;

    public string[] Logged(LogLevel level)
    {
        lock (_lines)
            return [.. _lines.Where(line => line.Level == level).Select(line => line.Message)];
    }

    public string PathOf(string name) => Path.Combine(Folder, name);

    /// <summary>Runs frames until the condition holds; fails after half a minute.</summary>
    public void Until(Func<bool> condition)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 6000, "It never came to that.");
            Host.RunFrame(0.005f);
            KestroSynchronizationContext.instance!.ExecuteTasks();
            Thread.Sleep(5);
        }
    }

    void Keep(LogLine line)
    {
        lock (_lines)
            _lines.Add(line);
    }

    public void Dispose()
    {
        Host.Dispose();
        Log.Written -= Keep;
        Log.Silent = false;
        DataFolder.Path = _formerFolder;
        DataFolder.OfUser = _formerFolderOfUser;
        Directory.Delete(Folder, true);
    }
}
