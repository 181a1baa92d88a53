/*
 * Exercises services that depend on the running host: game restarts, log files, wiping of stored
 * data, loading timers, screen shape and archive names. Each test has its own Sandbox, whose Host
 * runs frames of a chosen length, so waits and delayed writes are reached without real waiting.
 * Callbacks and disposals add to _said, which is then compared to prove their order. KestroLog,
 * TimerNodeBase and Device.Screen are static, so the tests that use them set, clear or restore
 * them.
 */
using System.Text.RegularExpressions;
using Engine.Hosting;
using Engine.Reactive;
using Engine.Scenes;
using Kestro.Libs.IO;
using Kestro.Logs;
using Kestro.Networking;
using Kestro.Utils;
using Pexa.Platform;

namespace Kestro.Tests;

public sealed class PlatformTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly List<string> _said = [];

    public void Dispose() => _box.Dispose();

    /// <summary>
    /// Stop and Stopped carry no data; their types alone route them through the MessageBroker. The
    /// setter is built on both, and the test plays the match that answers one with the other.
    /// </summary>
    sealed class Stop;

    sealed class Stopped;

    /// <summary>
    /// Naming the enum here lets the restart log ClientCanceled as the reason instead of a bare
    /// number.
    /// </summary>
    sealed class Errors : ErrorConverter
    {
        public override IReadOnlyList<Type> Types => [typeof(ClientRequestError)];
    }

    /// <summary>
    /// The name is noted before the throw, so a failing disposal still shows in the order. The
    /// failure sits in the middle to prove that the parts after it are disposed too.
    /// </summary>
    sealed class Part(string name, List<string> said) : IDisposable
    {
        public void Dispose()
        {
            said.Add(name);
            if (name == "second")
                throw new InvalidOperationException("broken");
        }
    }

    [Theory]
    [InlineData(true, 0.2f)]
    [InlineData(false, 5)]
    public void A_restart_waits_for_the_match_but_not_for_ever(bool answers, float seconds)
    {
        var behaviour = new GameRestarterBehaviour();
        using var core = new CoreGameRestarterBehaviourSetter<Stop, Stopped>(behaviour);
        using var match = MessageBroker
            .Default.Receive<Stop>()
            .Subscribe(_ =>
            {
                if (answers)
                    MessageBroker.Default.Publish(new Stopped());
            });
        var restarter = new GameRestarter(
            behaviour,
            () => [new Part("first", _said), new Part("second", _said), new Part("third", _said)],
            () => _said.Add("start"),
            new Errors()
        );
        // The count is compared with its earlier value, so restarts made by other tests do not
        // matter.
        var before = restarter.RestartCount;
        restarter.Restart((int)ClientRequestError.ClientCanceled);
        Assert.Contains("[Restart] Restart game! Reason: ClientCanceled", _box.Logged(LogLevel.Info));
        // Restart logs the reason at once but takes nothing down within the call; that has to wait
        // for the frames below.
        Assert.Empty(_said);
        // Frames last 0.1 s: 0.2 gives 2 + 5 = 7 frames or 0.7 s, and 5 gives 55 frames or 5.5 s.
        // Without an answer, the restart must go ahead within that longer time.
        _box.Host.RunFrames((int)(seconds * 10) + 5, 0.1f);
        // Parts go down from the last to the first, and the start follows even though one of them
        // threw. The exception ends up as a single logged error.
        Assert.Equal(["third", "second", "first", "start"], _said);
        Assert.Equal(before + 1, restarter.RestartCount);
        Assert.StartsWith("Game restart is failed! Reason: ", _box.Logged(LogLevel.Error).Single());
    }

    [Fact]
    public void The_loggers_run_by_the_settings_and_a_wipe_spares_what_is_excluded()
    {
        var events = LastingStage.Of(_box.Host).Create("App").Add<ApplicationEventsHolder>();
        var network = new KestroLogger("NetworkLog");
        var settings = new LogSettings { Flags = { network = false }, LogsMaxFiles = 2 };
        Directory.CreateDirectory(LogPathUtils.LogPath);
        for (var i = 1; i <= 4; i++)
            File.WriteAllText($"{LogPathUtils.LogPath}/EditorLog_2999-01-0{i}_00-00-00.log", "");
        var logs = new LogsProvider(
            new PexaEditorLogger("1"),
            [new(network, flags => flags.network)],
            settings,
            events,
            configVersion: "1.2"
        );
        logs.Initialize();
        Assert.False(network.LogEnabled);
        // Four files were there before Initialize, and LogsMaxFiles allows two.
        Assert.Equal(2, Directory.GetFiles(LogPathUtils.LogPath).Length);
        Log.Info("a line");
        var keep = EnginePathsUtil.GameDataCombine("Configs", "archive.bytes");
        FilesUtil.WriteFileText(keep, "x");
        using (var cleaner = new PersistentDataCleaner(logs))
            cleaner.CleanAfterAllDisposes([keep]);
        // The search covers all subfolders, so whatever else was stored under the game data must
        // be gone.
        Assert.Equal([keep], Directory.GetFiles(EnginePathsUtil.GameDataPath, "*", SearchOption.AllDirectories));
    }

    [Fact]
    public void A_wipe_does_not_reach_through_links()
    {
        var root = Directory.CreateTempSubdirectory("pexa-").FullName;
        try
        {
            var data = Path.Combine(root, "data");
            var elsewhere = Path.Combine(root, "elsewhere");
            Directory.CreateDirectory(data);
            Directory.CreateDirectory(elsewhere);
            var precious = Path.Combine(elsewhere, "precious.txt");
            File.WriteAllText(precious, "mine");
            File.WriteAllText(Path.Combine(data, "old.txt"), "old");
            // A recursive delete that followed this link would remove precious.txt, which lies
            // outside data.
            Directory.CreateSymbolicLink(Path.Combine(data, "link"), elsewhere);
            Kestro.Libs.IO.FilesUtil.ForceDeleteFiles(data);
            Assert.True(File.Exists(precious));
            Kestro.Libs.IO.FilesUtil.ForceDeleteDirectory(data);
            Assert.Equal((true, false), (File.Exists(precious), Directory.Exists(data)));
        }
        finally
        {
            Directory.Delete(root, true);
        }
    }

    [Fact]
    public void The_common_log_writes_once_a_second()
    {
        KestroLog.Log("too early");
        KestroLog.Init(
            _box.PathOf("logs/"),
            "first",
            catchSystemLog: true,
            dateInFileName: false,
            minimumLevel: KestroLog.LogLevels.Warning
        );
        KestroLog.Log("not important");
        KestroLog.Error("important", "here");
        Log.Warning("of the program");
        // Lines are held back at first: the file exists but stays empty until frames have run. The
        // line logged before Init and the one below Warning must not appear in it even then.
        Assert.Equal("", File.ReadAllText(KestroLog.Path));
        _box.Host.RunFrames(2, 1);
        Assert.Matches(
            @"^\[Error\] \[\d\d:\d\d:\d\d\] important at: here\n\[Warning\] \[\d\d:\d\d:\d\d\] of the program\n$",
            File.ReadAllText(KestroLog.Path)
        );
        KestroLog.Assert("last of the first");
        // No frames run from here on, so the pending line reaches the first file through this
        // second Init, and the last line reaches the second file through Stop.
        KestroLog.Init(_box.PathOf("logs"), "second", timeInEachRecord: false);
        KestroLog.Log("next");
        KestroLog.Stop();
        Assert.EndsWith("last of the first\n", File.ReadAllText(_box.PathOf("logs/first.quorllog")));
        Assert.Matches(@"second \d{4}\.\d\d\.\d\d\.quorllog$", KestroLog.Path);
        Assert.Equal("next\n", File.ReadAllText(KestroLog.Path));
    }

    [Fact]
    public void Loading_times_are_a_tree()
    {
        var events = LastingStage.Of(_box.Host).Create("App").Add<ApplicationEventsHolder>();
        var boot = new BootLogger();
        boot.Call(() => _said.Add("silent"), "nothing", events);
        boot.Init(events);
        boot.Call(() => _said.Add("done"), "step", events);
        // The timer tree is reached through static calls, so it is cleared before this test builds
        // its own.
        TimerNodeBase.Clear();
        using var root = new TimerNodeBase(boot, "root");
        TimerNodeBase.SetParent(root);
        // The last argument names the parent node. Grandchild is disposed before child, while root
        // is still open when the hierarchy is logged and gets a time all the same.
        using (var child = new TimerNodeBase(boot, "child", "root"))
            new TimerNodeBase(boot, "grandchild", "child").Dispose();
        TimerNodeBase.LogHierarchy(boot);
        boot.DisposeWriter();
        var text = File.ReadAllText(boot.LogPath!);
        // Each level of the tree is indented by five more spaces. The writer is disposed before
        // the file is read, because the closing line is expected at the very end.
        Assert.Matches(
            @"^Device            : .*\n(.*\n)*\n\[Time:\d+\.\d{4} UsedMemory:[\d.]+, HeapMemory:[\d.]+, AllocatedMemory:[\d.]+, ReservedTotal:[\d.]+\] step\n"
                + @"=+  LOADING TIME RESULTS:  =+\n     root : [\d.]+ ms\n          child : [\d.]+ ms\n               grandchild : [\d.]+ ms\n=+ END  =+\n--END OF FILE--$",
            text
        );
        Assert.Equal(["silent", "done"], _said);
        Assert.Matches(@"^(\w+:-?[\d.E-]+;( |$)){8}$", BootLogger.GetProfilingInfo());
    }

    [Fact]
    public void The_screen_is_known_by_its_shape()
    {
        var (former, wide) = (Device.Screen, new List<bool>());
        Device.Screen = (1080, 2400);
        var screen = new ScreenUtils();
        _box.Host.Add(screen);
        using var _ = screen.IsWideAspectObservable(2).Subscribe(wide.Add);
        // With a limit of 2, 2400 by 1080 is wide at 2.22, and 1920 by 1080 is not at 1.78.
        foreach (var size in new[] { (2400, 1080), (1920, 1080) })
        {
            Device.Screen = size;
            _box.Host.RunFrame(0.1f);
        }
        Assert.Equal([true, false], wide);
        Device.Screen = former;
        var name = new UserDataArchiveNameProvider(() => null, "1.2.3", 456, () => 789, () => "s").Resolve("P");
        // The pattern fixes the order of the parts and ends in a time stamp of one group of four
        // digits and five groups of two.
        Assert.Matches(new Regex(@"^P__[A-Z]*-1\.2\.3\(456\)_id_789__[0-9a-f]{16}_\d{4}(_\d\d){5}\.zip$"), name);
    }
}
