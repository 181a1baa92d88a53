using Engine.UI;
using Kestro.DevConsole;
using Pexa.Client.Bootstrap;

namespace Pexa.Meta.Installers;

/// <summary>Adds the commands of a scene to the console, and removes them when the scene ends.</summary>
sealed class ConsoleInitializer(
    ConsoleManager consoleManager,
    ConsoleCommand[] commands,
    ViewLibrary views,
    Contexts scene,
    SessionOptions options
) : IInitializable, IDisposable
{
    bool IsPvp =>
        scene == Contexts.Core && !options.SkipsMeta && ClientEntryPoint.LaunchOptions is not { SinglePlayer: true };

    public void Initialize()
    {
        if (!consoleManager.ConsoleActive)
            return;
        var timeScale = views.Template("console/TimeScale");
        ConsoleTool[] tools = timeScale.Get<ConsoleTool>()!.IsAvailable(IsPvp)
            ? [timeScale.Copy(consoleManager.Stage).Get<ConsoleTool>()!]
            : [];
        consoleManager.Setup(commands, tools);
        foreach (var command in commands)
            command.Initialize();
    }

    public void Dispose() => consoleManager.Clear();
}
