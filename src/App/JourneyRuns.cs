using System.Diagnostics;
using Engine.Content;
using Engine.Hosting;
using Engine.UI.Journeys;

namespace Pexa.App;

/// <summary>Plays an input file that has "start" lines. Each begins a new run of the game in its own process, on the
/// same data folder, so that a journey can check what survives a restart or a crash.</summary>
static class JourneyRuns
{
    const string Start = "start";
    const int MaxIncludeDepth = 8;

    /// <summary>Returns the lines of the run that the options name, or all lines of a file without "start".</summary>
    public static List<JourneyLine> LinesOf(Options options)
    {
        var runs = Read(options.Input!);
        return [.. runs[options.InputRun ?? 0].Where(line => line.Verb != Start)];
    }

    /// <summary>Plays all runs of the file, and returns the exit code. Returns null if this process has to play the
    /// file itself.</summary>
    public static int? TryPlay(Options options, string[] args)
    {
        if (options.Input == null || options.InputRun != null)
            return null;
        var runs = Read(options.Input);
        if (!runs.Any(run => run is [{ Verb: Start }, ..]))
            return null;
        foreach (var (index, run) in runs.Index())
        {
            var own = run is [{ Verb: Start } first, ..] ? first.Arguments : [];
            using var game = Process.Start(Environment.ProcessPath!, [.. args, .. own, "--input-run", $"{index}"]);
            using (EndSignals.Listen(() => End(game)))
                game.WaitForExit();
            var wasKilled = run[^1].Verb is "kill" or "forget-device" && (game.ExitCode is -1 or 137);
            if (game.ExitCode != 0 && !wasKilled)
                return 1;
        }
        return 0;
    }

    /// <summary>Passes on the order to end, so that no game goes on alone.</summary>
    static void End(Process game)
    {
        if (OperatingSystem.IsWindows())
            game.Kill();
        else
            Process.Start("kill", $"-TERM {game.Id}").WaitForExit();
    }

    static List<List<JourneyLine>> Read(string file)
    {
        List<List<JourneyLine>> runs =
        [
            [],
        ];
        foreach (var line in ReadWithIncludes(file))
        {
            if (line.Verb == Start && runs[^1].Count > 0)
                runs.Add([]);
            runs[^1].Add(line);
        }
        return runs;
    }

    static IEnumerable<JourneyLine> ReadWithIncludes(string file, int depth = 0)
    {
        if (!File.Exists(file))
            throw new ContentException($"There is no input file {file}.");
        return JourneyLine.Parse(File.ReadAllText(file), file).SelectMany(Expand);

        IEnumerable<JourneyLine> Expand(JourneyLine line)
        {
            if (line.Verb != "include")
                return [line];
            if (depth >= MaxIncludeDepth)
                throw line.Error("The files include each other.");
            return ReadWithIncludes(Path.Combine(Path.GetDirectoryName(file)!, line[0]), depth + 1);
        }
    }
}
