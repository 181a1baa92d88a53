using Engine.Entities;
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
        var message =
            SaveSpace.IsDiskFull(trouble) ? LabelModel.Alias("start_trouble_disk_full")
            : trouble is PortTakenException taken ? LabelModel.Alias("start_trouble_port", $"{taken.Port}")
            : new LabelModel(trouble.Message, isAlias: false);
        _screen
            .Show("loading/Trouble")
            .Find<MessagePopupControl>()!
            .SetBinding(new MessagePopupData(LabelModel.Alias("start_trouble_title"), message, _buttons));
    }

    public World World { get; } = new("Trouble");
    public string? Result { get; private set; }

    /// <summary>True once the player wants another try.</summary>
    public bool IsToTryAgain { get; private set; }

    public void Dispose()
    {
        _clicks.Dispose();
        _screen.Dispose();
        _buttons.Dispose();
        World.Dispose();
    }
}
