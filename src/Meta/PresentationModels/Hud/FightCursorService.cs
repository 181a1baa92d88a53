namespace Pexa.Meta.PresentationModels;

/// <summary>Hides the cursor during play, where the mouse turns the camera. Shows
/// it while there is something to click.</summary>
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
                hud.IsReconnecting,
                (dialog, state, isWheelOpen, module, isReconnecting) =>
                    dialog == null
                    && state != GameFlowUiState.ShowRoundResult
                    && !isWheelOpen
                    && module == null
                    && !isReconnecting
            )
            .DistinctUntilChanged()
            .Subscribe(cursor.ForceHideCursor);

    public void Dispose()
    {
        _subscription?.Dispose();
        cursor.ForceHideCursor(false);
    }
}
