using System.Diagnostics;

namespace Pexa.Tests;

/// <summary>The built program, with a data folder of its own that lasts until this is disposed.</summary>
sealed class Game : IDisposable
{
    static readonly TimeSpan TimeLimit = TimeSpan.FromMinutes(8);

    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("pexa-");

    public static string Root { get; } = FindRoot();

    public static bool LacksDisplay =>
        OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"));

    /// <summary>Built in the same configuration as the tests.</summary>
    public static string Program =>
        Path.Combine(
            Root,
            "src",
            "App",
            Path.GetRelativePath(Path.Combine(Root, "tests", "Play"), AppContext.BaseDirectory),
            OperatingSystem.IsWindows() ? "pexa.exe" : "pexa"
        );

    /// <summary>One run on an empty data folder.</summary>
    public static (int code, string output) Play(params string[] options)
    {
        using var game = new Game();
        return game.Run(options);
    }

    /// <summary>A command that starts the program, whose own command line follows; none for a plain start.</summary>
    public string[] Starter { get; set; } = [];

    /// <summary>Of the environment, in place of those that a test has otherwise.</summary>
    public Dictionary<string, string> Variables { get; } = [];

    public string PathOf(string name) => Path.Combine(_folder.FullName, name);

    public string Write(string name, string text)
    {
        File.WriteAllText(PathOf(name), text);
        return PathOf(name);
    }

    /// <summary>Makes a content folder that has everything but one of the game's folders, and returns its path.</summary>
    public string LinkContent(string without)
    {
        var content = Directory.CreateDirectory(PathOf("content")).FullName;
        foreach (var part in new DirectoryInfo(Path.Combine(Root, "content")).EnumerateFileSystemInfos())
            if (part is FileInfo)
                File.CreateSymbolicLink(Path.Combine(content, part.Name), part.FullName);
            else if (part.Name != without)
                Directory.CreateSymbolicLink(Path.Combine(content, part.Name), part.FullName);
        return content;
    }

    public (int code, string output) Run(params string[] options)
    {
        using var game = Start(options);
        var errors = game.StandardError.ReadToEndAsync();
        var output = game.StandardOutput.ReadToEndAsync();
        if (!game.WaitForExit(TimeLimit))
        {
            game.Kill(true);
            Assert.Fail("The game did not end.");
        }
        return (game.ExitCode, errors.Result + output.Result);
    }

    /// <summary>Starts the program, and leaves it to the caller to read what it prints and to end it.</summary>
    public Process Start(params string[] options)
    {
        var needsWindow = !options.Contains("--headless");
        Assert.SkipWhen(needsWindow && LacksDisplay, "There is no display; ./test starts a virtual one.");

        string[] command = [.. Starter, Program, .. options];
        var start = new ProcessStartInfo(command[0], command[1..])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["PEXA_DATA"] = PathOf("data");
        start.Environment["LANGUAGE"] = start.Environment["LC_ALL"] = "C"; // journeys click English texts
        foreach (var (name, value) in Variables)
            start.Environment[name] = value;
        return Process.Start(start)!;
    }

    public void Dispose() => _folder.Delete(true);

    /// <summary>Whether a command of the system exists here and succeeds.</summary>
    public static bool IsDone(string[] command)
    {
        try
        {
            using var process = Process.Start(command[0], command[1..]);
            process.WaitForExit();
            return process.ExitCode == 0;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return false;
        }
    }

    static string FindRoot()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "Pexa.slnx")))
                return folder.FullName;
        throw new InvalidOperationException("There is no Pexa.slnx above the tests.");
    }
}
