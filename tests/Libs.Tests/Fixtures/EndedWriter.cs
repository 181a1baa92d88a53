/*
 * Tests what is left on disk when a process dies while writing. KillOften starts the running
 * program anew with the name of a writer and the sandbox folder, and Work runs the endless loop of
 * that name. The two processes share nothing but the files in that folder, and KillOften watches
 * the time stamp of one of them to learn that writing has begun.
 */
using System.Diagnostics;
using Engine.Hosting;
using Kestro.Logs;

namespace Kestro.Tests;

/// <summary>Process that writes files without end, so that a test can kill it at any moment and check what is
/// left.</summary>
static class EndedWriter
{
    static readonly Dictionary<string, Action> Writers = new()
    {
        ["whole files"] = () =>
        {
            // Each round fills the file with one letter, a to z and then a again, so a file that
            // is short or mixes two rounds can be told from a whole one.
            for (var round = 0; ; round++)
                SafeFile.Write(Path.Combine(DataFolder.Path, "file"), new string((char)('a' + round % 26), 1 << 20));
        },
        ["events"] = () =>
        {
            using var log = new BaseEventLogger(null, new(), 200, DataFolder.Path);
            while (true)
                log.AddEvent("test", "text", new string('x', 20_000));
        },
        ["offline requests"] = () =>
        {
            var storage = TestClient.OpenStorage(DataFolder.Path);
            var made = Path.Combine(DataFolder.Path, "made");
            // Numbering goes on where the killed writer stopped: after the last request in the
            // queue, else after the number in the file "made", else from 0.
            for (
                var id =
                    storage.UnacceptedRequest.LastOrDefault()?.RequestID
                    ?? (File.Exists(made) ? long.Parse(File.ReadAllText(made)) : 0);
                ;

            )
            {
                storage.Add(new() { RequestID = ++id, Cmd = "set_var" });
                // This comes after the request is added, so a kill between the two leaves the
                // number one behind the queue.
                SafeFile.Write(made, $"{id}", throughCaches: false);
                // At id 20, for example, requests are removed as accepted up to 17, so the kills
                // also hit the removal.
                if (id % 10 == 0)
                    storage.RemoveAcceptedRequests(id - 3);
            }
        },
    };

    public static int Work(string what, string folder)
    {
        // The folder has to be set before the writer starts, because the writers build their paths
        // from it.
        DataFolder.Path = folder;
        Writers[what]();
        return 0;
    }

    /// <summary>Starts a writer, kills it shortly after it has written its file, and calls the check; several times
    /// over.</summary>
    public static void KillOften(Sandbox box, string what, string file, Action look)
    {
        for (var round = 0; round < 6; round++)
        {
            // A missing file gives a fixed old date and no exception, so its creation counts as a
            // change too.
            var before = File.GetLastWriteTimeUtc(box.PathOf(file));
            var start = new ProcessStartInfo(Environment.ProcessPath!, ["--write", what, box.Folder])
            {
                RedirectStandardError = true,
                RedirectStandardOutput = true,
            };
            using var writer = Process.Start(start)!;
            var waited = Stopwatch.StartNew();
            while (File.GetLastWriteTimeUtc(box.PathOf(file)) == before && waited.Elapsed.TotalSeconds < 30)
                Thread.Sleep(1);
            // The pause grows from 20 to 55 milliseconds over the six rounds, so that the kills
            // hit different moments.
            Thread.Sleep(20 + round * 7);
            // A writer that had ended on its own would not have been interrupted, and the check
            // would prove nothing.
            Assert.False(writer.HasExited, "The writer ended by itself.");
            writer.Kill();
            // Kill does not wait for the end of the process, and the files must be at rest before
            // the check reads them.
            writer.WaitForExit();
            look();
        }
    }
}
