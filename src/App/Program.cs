using Engine.Content;
using Engine.Hosting;
using Pexa.App;

try
{
    var options = Options.Parse(args);
    if (options.WantsHelp)
    {
        Console.WriteLine(Options.Help);
        return 0;
    }
    return options.Headless ? HeadlessRun.Play(options) : WindowRun.Play(options);
}
catch (Exception error) when (error is OptionException or ContentException or IOException or UnauthorizedAccessException or InvalidOperationException)
{
    Log.Error(error.Message);
    return 1;
}
catch (DllNotFoundException error)
{
    Log.Error($"A system library is missing: {error.Message}");
    return 1;
}
