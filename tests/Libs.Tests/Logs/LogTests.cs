/*
 * Runs the log writers, loggers, error file, event handler and archiver against real files and
 * checks what ends up on disk. Each test works in its own Sandbox, with an ApplicationEventsHolder
 * placed on a stage of the sandbox's host. Loggers get that holder through Init, so disposing the
 * host midway through a test is how the end of a run is played. Messages enter through the static
 * Log or straight through a writer, and files are read back once the writer is closed or flushed.
 * The small nested classes record calls in memory in place of the platform or analytics.
 */
using Engine.Hosting;
using Engine.Scenes;
using Kestro.Encryption;
using Kestro.Logs;
using Kestro.Utils;
using Newtonsoft.Json.Linq;

namespace Kestro.Tests;

public sealed class LogTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly ApplicationEventsHolder _events;

    /// <summary>
    /// Field initialisers run before the constructor body, so the host already exists when the
    /// holder is put on its stage.
    /// </summary>
    public LogTests() => _events = LastingStage.Of(_box.Host).Create("App").Add<ApplicationEventsHolder>();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void Text_of_many_threads_arrives_whole_and_in_order()
    {
        var file = _box.PathOf("log/async.log");
        // The block ends before the file is read, because disposal is what guarantees that queued
        // text has reached the disk.
        using (var writer = new FileStreamAsyncWriter(file))
        {
            Parallel.For(
                0,
                4,
                thread =>
                {
                    // Order is promised within one loop index and not between them: lines of 0 and
                    // 1 may mix, but 0:5 must come before 0:6. The check below therefore filters
                    // by prefix before comparing numbers.
                    for (var i = 0; i < 1000; i++)
                        writer.Write($"{thread}:{i}\n");
                }
            );
            // In UTF-8 this is 40,000 two-byte letters and one four-byte character, 80,004 bytes
            // in all. The emoji is also two chars in memory, so text encoded in pieces must not be
            // cut between them.
            writer.Write(new string('ä', 40_000) + "\U0001F600");
        }
        var lines = File.ReadAllLines(file);
        // The index has one digit, so line[2..] skips exactly the digit and the colon: "3:17"
        // gives 17.
        for (var thread = 0; thread < 4; thread++)
            Assert.Equal(
                Enumerable.Range(0, 1000),
                lines.Where(line => line.StartsWith($"{thread}:")).Select(line => int.Parse(line[2..]))
            );
        Assert.Equal(new string('ä', 40_000) + "\U0001F600", lines[^1]);
    }

    [Fact]
    public void What_comes_after_the_end_of_a_log_is_dropped()
    {
        var file = _box.PathOf("closed.log");
        var writer = new FileStreamAsyncWriter(file);
        writer.Write("the last line");
        writer.Dispose();

        // Neither call may throw or reopen the file, since a thread can still hold a writer that
        // another one has closed.
        writer.Write("too late");
        writer.Flush();

        Assert.Equal("the last line", File.ReadAllText(file));
    }

    [Fact]
    public void Who_logs_while_a_log_ends_begins_no_new_file()
    {
        var log = new KestroLogger("Ended");
        log.Init(_events);
        log.Writer.Write("the last line");
        log.DisposeWriter();

        // Writer must still hand out something that accepts text after the end. The text is
        // dropped, the finished file stays as it was, and no writer comes into being.
        log.Writer.Write("too late");

        Assert.Equal("the last line--END OF FILE--", File.ReadAllText(log.LogPath!));
        Assert.False(log.IsWriterExists);
        // A second Init is what lifts the block: the next write creates a writer again.
        log.Init(_events);
        log.Writer.Write("again");
        Assert.True(log.IsWriterExists);
        log.DisposeWriter();
    }

    [Fact]
    public void A_log_stays_within_its_bounds()
    {
        // The limit is static and shared by all writers in the process, so the finally block puts
        // the old value back even when an assertion fails.
        var largest = FileStreamAsyncWriter.LargestFile;
        FileStreamAsyncWriter.LargestFile = 50_000;
        try
        {
            var file = _box.PathOf("bounded.log");
            using (var writer = new FileStreamAsyncWriter(file))
                for (var i = 0; i < 200; i++)
                {
                    writer.Write(new string('x', 2000));
                    if (i % 10 == 0)
                        Thread.Sleep(1);
                }
            // FileInfo.Length throws for a missing file, so this also demands that the ".old" part
            // was created.
            Assert.All([file, file + ".old"], part => Assert.InRange(new FileInfo(part).Length, 0, 400_000));
        }
        finally
        {
            FileStreamAsyncWriter.LargestFile = largest;
        }
    }

    [Fact]
    public void A_writer_may_change_its_way_of_writing_and_keeps_its_file()
    {
        var file = _box.PathOf("changing.log");
        using (var writer = new BufferingQuorlLogWriter(new KestroLogWriter(file, useAsync: true), 16))
        {
            // Nothing has been appended yet, and flushing an empty buffer must not add an empty
            // line; the final comparison would show it.
            writer.Flush();
            // The pieces join into one record, "a" + "--" + "bc" + "1True", and Flush ends it as a
            // line.
            writer.Append("a").Append('-', 2).Append(['b', 'c']).AppendFormat("{0}{1}", 1, true).Flush();
            writer.AutoFlush = true;
            // The switch comes while the first record may still be queued. It must be in the file
            // ahead of "at once", as the two lines counted below are read while the writer is
            // open.
            writer.UseAsync = false;
            writer.Append("at once").Flush();
            Assert.Equal(2, File.ReadAllLines(file).Length);
            // No Flush follows, so closing the writer has to bring this record out at the latest.
            writer.Append("later");
        }
        Assert.Equal(["a--bc1True", "at once", "later"], File.ReadAllLines(file));
    }

    [Fact]
    public void An_encrypted_log_goes_on_with_a_part_of_its_own()
    {
        var file = _box.PathOf("secret.log");
        var cipher = new CryptoStreamProvider([.. Enumerable.Range(1, 16).Select(i => (byte)i)]);
        Write("the first run");
        // The length after the first run marks where the second begins. Each slice is then
        // decrypted without the other, which works only if a new run starts a fresh encrypted
        // stream and does not continue the old one.
        var end = (int)new FileInfo(file).Length;
        Write("the second run");
        var bytes = File.ReadAllBytes(file);
        Assert.Equal(("the first run", "the second run"), (Read(bytes[..end]), Read(bytes[end..])));

        void Write(string text)
        {
            using var writer = new KestroLogWriter(file, useAsync: true, cipher);
            writer.Write(text);
        }

        // Zero characters after the text are trimmed, so filling at the end of a part does not
        // count as a difference.
        string Read(byte[] part) =>
            new StreamReader(cipher.CreateReadStream(new MemoryStream(part))!).ReadToEnd().TrimEnd('\0');
    }

    [Fact]
    public void The_last_record_of_a_quiet_log_is_written_when_asked_for()
    {
        // With the asynchronous writer off, the file length can be checked right after a call,
        // with no background work to wait for.
        var logger = new EditorLogger("12") { UseAsyncWriter = false };
        logger.Init(_events, null, null, null);
        Log.Info("a line");
        // The record is still held in memory, though Init has already created the file; otherwise
        // Length would throw.
        Assert.Equal(0, new FileInfo(logger.LogPath!).Length);
        logger.FlushStart();
        // The flush that was started gets its chance to run in the host's frames, so they must
        // pass before the length is checked.
        _box.Host.RunFrames(2, 1);
        Assert.NotEqual(0, new FileInfo(logger.LogPath!).Length);
    }

    [Fact]
    public void The_log_of_the_system_is_saved_until_the_end_of_the_run()
    {
        var logger = new SystemLog();
        logger.Init(_events, null, ["-v", "time"]);
        Assert.Equal(["-v time"], logger.Calls);
        // Ending the host reaches the logger through the events holder given to Init, and that
        // calls StopSaving.
        _box.Host.Dispose();
        Assert.Equal(["-v time", "stop"], logger.Calls);
    }

    /// <summary>
    /// Records the start and stop requests in order and starts no process.
    /// </summary>
    sealed class SystemLog : NativeLogger
    {
        public readonly List<string> Calls = [];

        protected override void StartSaving(string[] args) => Calls.Add(string.Join(' ', args));

        protected override void StopSaving() => Calls.Add("stop");
    }

    [Fact]
    public void A_full_disk_is_told_once_and_the_game_goes_on()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only Linux has a device that is always full.");
        var full = 0;
        // Linux answers writes to this device with "no space left", which gives a full disk
        // without filling one.
        using (var writer = new FileStreamAsyncWriter("/dev/full"))
        {
            writer.OnDiskFullError += () => full++;
            writer.autoFlush = true;
            for (var i = 0; i < 100; i++)
            {
                writer.Write("a line\n");
                Thread.Sleep(1);
            }
            // The event may be raised after the write call has returned, so the test waits for it.
            // Closing the writer must then not raise it again.
            _box.Until(() => full > 0);
        }
        Assert.Single(_box.Logged(LogLevel.Error));
        Assert.Equal(1, full);
    }

    [Fact]
    public void Two_logs_without_a_folder_tell_it_once()
    {
        // A plain file with this name makes it impossible to create a folder there, so neither
        // logger can open its file.
        File.WriteAllText(_box.PathOf("gamedata"), "in the way");
        var editor = new EditorLogger("12");
        var other = new KestroLogger("Other") { UseAsyncWriter = true };
        editor.Init(_events, null, null, null);
        other.Init(_events);
        for (var i = 0; i < 3; i++)
            Log.Info("a line");
        other.Writer.WriteLine("a line");
        // The run is ended before counting, so shutting down both loggers is covered by the single
        // error as well.
        _box.Host.Dispose();
        Assert.Single(_box.Logged(LogLevel.Error));
    }

    [Fact]
    public void The_editor_log_holds_what_was_said_and_ends_with_the_run()
    {
        // Filters go by level as well as text: "TIMEOUT" is dropped as a warning and kept as an
        // error. One fitting pattern is not enough: "AC" starts with "A" but not with "AB" and is
        // kept. "ABC" fits both and is left out, although it is logged as Assert.
        var filters = new Filters();
        filters.Add(LogLevel.Warning, ContainsAnyCase.Instance, "timeout");
        filters.Add(LogLevel.Exception, StartsWith.Instance, "A", "AB");
        var logger = new EditorLogger("12") { ConfigVersion = "1.2" };
        logger.Init(_events, () => new DateTime(2024, 5, 6, 7, 8, 9), null, filters);
        Log.Warning("TIMEOUT");
        Log.Error("TIMEOUT");
        Log.Write(LogLevel.Assert, "ABC", null, null);
        Log.Write(LogLevel.Exception, "AC", "trace", null);
        var worker = new Thread(() => Log.Info("from a worker"));
        worker.Start();
        worker.Join();
        // Runs what the worker may have queued for the main thread, so its line is in the file
        // before the run ends. The line still carries the worker's thread number instead of
        // "main".
        Kestro.Threading.KestroSynchronizationContext.instance!.ExecuteTasks();
        _box.Host.Dispose();
        Log.Error("too late");
        var text = File.ReadAllText(logger.LogPath!);
        // The pattern is anchored at both ends, so a filtered message or the late error would
        // break the match. SDateTime comes from the clock passed to Init, CTime from elsewhere,
        // hence the digits left open.
        Assert.Matches(
            @"^ENGINE-ERROR \[CTime:\d\d:\d\d:\d\d\.\d\d\. SDateTime:06\.05\.24 07:08:09\.00\] \[ConfVer:1\.2\] \[BuildVer:12\] \[Frame:0\] \[Thread:main\]\n"
                + @"\[Message\]\nTIMEOUT\n\[Stacktrace\]\n\nENGINE-EXCEPTION [^\n]*\n\[Message\]\nAC\n\[Stacktrace\]\ntrace\n"
                + @"ENGINE-LOG [^\n]* \[Thread:\d+\]\n\[Message\]\nfrom a worker\n\[Stacktrace\]\n\n--END OF FILE--$",
            text
        );
    }

    /// <summary>
    /// File n is n × 1.5 days old. With a limit of 5 days files 1 to 3 stay (4.5 days at most) and
    /// file 4 goes at 6 days. A floor of 6 keeps the six newest whatever their age, and 50 days
    /// spares them all.
    /// </summary>
    [Theory]
    [InlineData(5, 6, new[] { 1, 2, 3, 4, 5, 6 })]
    [InlineData(5, 0, new[] { 1, 2, 3 })]
    [InlineData(50, 0, new[] { 1, 2, 3, 4, 5, 6, 7, 8, 9, 10 })]
    public void Old_files_go_but_some_stay(int days, int floor, int[] left)
    {
        // Ten files, a day and a half apart.
        Directory.CreateDirectory(LogPathUtils.LogPath);
        // The content repeats the age number, so the survivors can be told apart without parsing
        // file names.
        for (var age = 1; age <= 10; age++)
            File.WriteAllText(
                KestroLogger.GetLogFilePath(
                    LogPathUtils.LogPath,
                    "Test",
                    $"{DateTime.Now.AddDays(-age * 1.5):yyyy-MM-dd_HH-mm-ss}",
                    ".log"
                ),
                $"{age}"
            );
        new KestroLogger("Test").DeleteOlderThan(days, floor);
        Assert.Equal(
            left,
            Directory.GetFiles(LogPathUtils.LogPath).Select(file => int.Parse(File.ReadAllText(file))).Order()
        );
    }

    [Fact]
    public void A_new_file_pushes_out_the_oldest()
    {
        Directory.CreateDirectory(LogPathUtils.LogPath);
        for (var i = 1; i <= 5; i++)
            File.WriteAllText(LogPathUtils.LogPath + $"/Net_2020-01-0{i}_00-00-00.log", "");
        File.WriteAllText(LogPathUtils.LogPath + "/Other_2020-01-01_00-00-00.log", "");
        // The limit counts the new file too: of five old "Net" files the two newest stay beside
        // it. "Other" belongs to a different log and is not counted.
        var logger = new KestroLogger("Net") { MaxLogFiles = 3 };
        // Closing a log that was never opened must do nothing, and must not create a writer just
        // to close it.
        logger.DisposeWriter();
        Assert.False(logger.IsWriterExists);
        logger.Init(_events);
        logger.Writer.Write("x");
        logger.DisposeWriter();
        Assert.Equal("x--END OF FILE--", File.ReadAllText(logger.LogPath!));
        Assert.Equal(
            [
                "Net_2020-01-04_00-00-00.log",
                "Net_2020-01-05_00-00-00.log",
                Path.GetFileName(logger.LogPath!),
                "Other_2020-01-01_00-00-00.log",
            ],
            Directory.GetFiles(LogPathUtils.LogPath).Select(Path.GetFileName).Order(StringComparer.Ordinal)!
        );
    }

    [Fact]
    public void Errors_are_passed_on_once_and_to_size()
    {
        var sent = new Collector();
        using var handler = new LogHandler(sent, _events, 100, 10);
        var message = new string('m', 80);
        // The same error twice gives one event. Its trace has 32 characters, of which two whole
        // lines stay (10 + 1 + 10 = 21), and the message gives up one of its 80 to make 79 + 21 =
        // 100. The exception's 150 characters fill the limit alone and leave an empty trace.
        for (var i = 0; i < 2; i++)
            Log.Write(LogLevel.Error, message, "0123456789\n0123456789\n0123456789", null);
        Log.Write(LogLevel.Exception, new string('e', 150), "trace", null);
        Log.Warning("not asked for");
        handler.handleLogWarnings = true;
        Log.Warning("asked for");
        // A length of -1 stands for an event without "trc", as the warning has, unlike the 0 of an
        // empty trace.
        Assert.Equal(
            [("Error", 79, 21), ("Exception", 100, 0), ("WARNING", 9, -1)],
            sent.Events.Select(one =>
                (one.Type, one.Data["msg"]!.ToString().Length, one.Data["trc"]?.ToString().Length ?? -1)
            )
        );
        _box.Host.Dispose();
        Log.Error("after the end");
        Assert.Equal(3, sent.Events.Count);
    }

    [Fact]
    public void The_error_file_holds_each_error_once_and_starts_over()
    {
        var counter = new Counter();
        using var saver = new ErrorLogSaver(counter, 3);
        var known = new Filters();
        known.Add(LogLevel.Error, EndsWith.Instance, "(known)");
        saver.FillFilters(known);
        // Passing null must keep the filters already set: "b (known)" still has to be missing
        // below.
        saver.FillFilters(null);
        // The repeated "a" and the known error are skipped, so "a", "b" and "c" take numbers 1 to
        // 3 and the counter moves on to 4.
        foreach (var message in new[] { "a", "a", "b (known)", "b", "c" })
            Log.Error(message);
        Assert.Equal(
            (3, 4),
            (File.ReadAllLines(ErrorLogSaver.logPath).Count(line => line.StartsWith("NUMBER: ")), counter.Next)
        );
        // Three entries are the limit given to the saver, so a fourth replaces the file and is
        // numbered 1 again.
        Log.Write(LogLevel.Exception, "d", "trace", null);
        Assert.Matches(
            @"^NUMBER: 1\nTYPE: Exception\nMESSAGE: d\nTRACE: trace\nCLIENT TIME: [\d_-]+\nBUILD VERSION: [\d.]+\n$",
            File.ReadAllText(ErrorLogSaver.logPath)
        );
    }

    /// <summary>
    /// Keeps the entry number in memory, where the saver reads and stores it; the event id plays no
    /// part here.
    /// </summary>
    sealed class Counter : IAnalyticsDataSaver
    {
        public int Next = 1;

        public void SetLastEventID(long id) { }

        public long GetLastEventID() => 0;

        public void SetLogItemCounter(int counter) => Next = counter;

        public int GetLogItemCounter() => Next;
    }

    [Fact]
    public void Log_folders_are_packed_and_the_oldest_archives_go()
    {
        // The concatenation works because a DirectoryInfo turns into its path. The archives are
        // empty and not valid zip files, so clearing out old ones cannot depend on opening them.
        foreach (var day in new[] { 1, 2, 3 })
            File.WriteAllText(Directory.CreateDirectory(LogPathUtils.LogPath) + $"/Run_{day}.zip", "");
        File.WriteAllText(Directory.CreateDirectory(LogPathUtils.LogPath + "/Run_4/part") + "/a.txt", "text");
        ArchiveLogsHelper.ArchiveLogsDirectory("Run", 2);
        // Folders are listed too, so this also proves that Run_4 itself is gone once packed. With
        // a limit of 2 the new archive pushes out Run_1 and Run_2.
        Assert.Equal(
            ["Run_3.zip", "Run_4.zip"],
            Directory.GetFileSystemEntries(LogPathUtils.LogPath).Select(Path.GetFileName).Order()!
        );
        Assert.Equal(
            "text",
            Kestro.Zip.ZipUtils.UnzipToString(File.ReadAllBytes(LogPathUtils.LogPath + "/Run_4.zip"), "part/a.txt")
        );
    }

    sealed class Collector : IAnalyticsLogger
    {
        public readonly List<(string Type, JObject Data)> Events = [];

        public void AddLoggerEvent(string etype, JObject eventData, bool sendImmediately) =>
            Events.Add((etype, eventData));
    }
}
