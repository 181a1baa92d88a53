using Engine.Scenes;
using Pexa.Meta.Configs;
using Pexa.Meta.Platform.MetaInputService;

namespace Pexa.Meta.Cheats;

/// <summary>Creates the console for testers. While its panel is open, the game's controls are disabled and the cursor
/// is visible.</summary>
public sealed class PexaConsoleBootstrap : ITickable
{
    readonly ConsoleManager _consoleManager;
    readonly ICommonInputProvider _commonInputProvider;
    readonly CursorService _cursor;
    bool _blocked;

    public PexaConsoleBootstrap(
        ConsoleManager consoleManager,
        IConsoleFactory kestroConsoleFactory,
        ICommonInputProvider commonInputProvider,
        CursorService cursor,
        SessionOptions options
    )
    {
        _consoleManager = consoleManager;
        _commonInputProvider = commonInputProvider;
        _cursor = cursor;
        consoleManager.Init(kestroConsoleFactory);
        consoleManager.SetConsoleActive(options.IsTester);
    }

    public void Tick()
    {
        if (_blocked == _consoleManager.IsConsolePanelActive)
            return;
        _blocked = !_blocked;
        _commonInputProvider.Controls.asset.IsSuspended = _blocked;
        _cursor.ShowForTool(_blocked);
    }
}

/// <summary>Creates the console and injects its dependencies. The container is only referenced weakly, so that it can
/// be freed after it has ended.</summary>
public sealed class ConsoleFactory(Container container) : IConsoleFactory
{
    readonly WeakReference<Container> _container = new(container);

    public KestroConsole? Create(KestroConsole template) =>
        _container.TryGetTarget(out var alive)
            ? new KestroConsoleFactory(alive.Get<SceneStage>(), alive.Inject).Create(template)
            : null;
}
