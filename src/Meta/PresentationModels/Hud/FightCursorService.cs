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
