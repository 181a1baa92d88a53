namespace Pexa.Meta.PresentationModels;

/// <summary>In play the mouse turns the camera. It is a cursor while there is something to point at.</summary>
public sealed class FightCursorService(
    ICursorStateProvider cursor,
    IDialogDataQueue dialogs,
    ICoreUIPresentationModel hud
) : IInitializable, IDisposable
{
    IDisposable? _subscription;

    public void Initialize() =>
        _subscription = Observable
            .CombineLatest(
                dialogs.CurrentItem,
                hud.State,
                hud.ShowBackgroundTint,
                hud.CurrentModule,
                (dialog, state, isWheelOpen, module) =>
                    dialog == null && state != GameFlowUiState.ShowRoundResult && !isWheelOpen && module == null
            )
            .DistinctUntilChanged()
            .Subscribe(cursor.ForceHideCursor);

    public void Dispose()
    {
        _subscription?.Dispose();
        cursor.ForceHideCursor(false);
    }
}
