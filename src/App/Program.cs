using Engine.Content;
using Engine.Desktop;
using Engine.Hosting;
using Pexa.App;
using Pexa.Platform;
using Pexa.Servers;

AppDomain.CurrentDomain.UnhandledException += (_, _) => LastCrash.Record();
try
{
    var options = Options.Parse(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    if (Listings.AskedFor(options) is { } names)
    {
        Console.WriteLine(string.Join('\n', names));
        return 0;
    }
    if (options.Pack is { } archive)
    {
        SafeFile.Write(
            archive,
            ArchivePacker.Pack(ContentFolder.Find(options.Content).PathOf("config"), ArchiveKeys.Load())
        );
        Log.Info($"Packed {archive}.");
        return 0;
    }
    if (options.Servers)
    {
        LocalServers.Run(
            options.Port ?? LocalServers.BalancerPort,
            OwnServers.OptionsOf(options, ContentFolder.Find(options.Content))
        );
        return 0;
    }
    if (options.MatchServer != null)
        return MatchServerRun.Play(options);

    if (JourneyRuns.TryPlay(options, args) is { } played)
        return played;
    if (!options.Headless)
        OwnConsole.Close();
    if (options.IsLive)
        CompileAhead();
    Programs.AreOnlyLogged = options.IsUnattended;
    SafeFile.RemoveLeftovers(DataFolder.Path, TimeSpan.FromHours(1));
    var code = options.Headless ? HeadlessRun.Play(options) : WindowRun.Play(options);
    return options.IsUnattended && !ExpectedExceptions.AreAll ? 1 : code;
}
catch (Exception error) when (Report(error))
{
    // Whoever starts the game by a click has no terminal to read it in.
    if (args.Length == 0 && Console.IsErrorRedirected)
        Window.ShowError(error.Message);
    return 1;
}

static void CompileAhead()
{
    try
    {
        NeededMethods.KeepIn(DataFolder.Require("cache"));
        NeededMethods.Begin("start");
    }
    catch (IOException)
    {
        // The window will say that nothing can be saved.
    }
}

// Used as the filter of the catch block, which runs before anything is disposed, so the message also reaches the log
// files of the run.
static bool Report(Exception error)
{
    if (error is DllNotFoundException)
        Log.Error($"A system library is missing: {error.Message}");
    else if (
        error
        is OptionException
            or ContentException
            or IOException
            or UnauthorizedAccessException
            or InvalidOperationException
            or System.Net.Sockets.SocketException
    )
        Log.Error(error.Message);
    else
    {
        Log.Exception(error);
        LastCrash.Record();
    }
    return true;
}
