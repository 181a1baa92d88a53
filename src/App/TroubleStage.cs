using Engine.Entities;
using Engine.Hosting;
using Kestro.Logs;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Dialogs;
using Pexa.Platform;
using Pexa.Servers;

namespace Pexa.App;

/// <summary>Shows in the window why the game can't start, and offers another try.</summary>
sealed class TroubleStage : IStage
{
    readonly ViewScreen _screen;
    readonly PoolableButtonsPresentationModel _buttons;
    readonly IDisposable _clicks;

    public TroubleStage(StageTools tools, Exception trouble)
    {
        var exit = ButtonPresentationModel.Secondary("exit");
        var again = ButtonPresentationModel.Primary("start_trouble_again");
        _buttons = new PoolableButtonsPresentationModel(exit, again);
        _clicks = new System.Reactive.Disposables.CompositeDisposable(
            exit.OnClick.Subscribe(_ => Result = "the game could not start"),
            again.OnClick.Subscribe(_ => IsToTryAgain = true)
        );
        _screen = new ViewScreen(tools);
        _screen
            .Show("loading/Trouble")
            .Find<MessagePopupControl>()!
            .SetBinding(new MessagePopupData(LabelModel.Alias("start_trouble_title"), Explain(trouble), _buttons));
    }

    public World World { get; } = new("Trouble");
    public string? Result { get; private set; }

    /// <summary>True once the player wants another try.</summary>
    public bool IsToTryAgain { get; private set; }

    /// <summary>Says what to do, in the player's language. What the system says about it is in the log.</summary>
    static LabelModel Explain(Exception trouble) =>
        trouble switch
        {
            _ when SaveSpace.IsDiskFull(trouble) => LabelModel.Alias("start_trouble_disk_full"),
            PortTakenException taken => LabelModel.Alias("start_trouble_port", $"{taken.Port}"),
            LockedFolderException locked => LabelModel.Alias("start_trouble_files", locked.Folder),
            UnauthorizedAccessException => LabelModel.Alias("start_trouble_files", DataFolder.Path),
            _ => LabelModel.Alias("start_trouble_other", LogPathUtils.LogPath),
        };

    public void Dispose()
    {
        _clicks.Dispose();
        _screen.Dispose();
        _buttons.Dispose();
        World.Dispose();
    }
}
