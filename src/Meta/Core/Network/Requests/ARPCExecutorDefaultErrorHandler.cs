namespace Pexa.Meta.Network;

public interface IARPCErrorHandler
{
    void Handle(IRPCResult result);
}

/// <summary>Handles failures that the caller hasn't handled: it tells the player and restarts the game. Errors that any
/// request may have are left to <see cref="RequestErrorHandler"/>.</summary>
public sealed class ARPCExecutorDefaultErrorHandler(
    IErrorNotifier<int> errorNotifier,
    IAProtocolDefinition protocolDefinition,
    IErrorConverter errorConverter,
    IGameRestarter gameRestarter,
    IDarkPocketState darkPocketState
) : IARPCErrorHandler, IDisposable
{
    readonly SerialDisposable _disposable = new();

    public void Handle(IRPCResult result)
    {
        foreach (var name in result.UnhandledErrors.Where(name => !protocolDefinition.IsCommonError(name)).ToArray())
            result.HandleError(errorConverter.StringToErrorCode(name));
        if (result.Success || protocolDefinition.IsCommonError(result.ErrorCodeAsString))
            return;
        if (darkPocketState.IsInside && !result.IsStateChanger)
            return;
        result.HandleError(result.ErrorCode);
        _disposable.Disposable = errorNotifier
            .CreateNotify(result.ErrorCode)
            .Subscribe(_ => gameRestarter.Restart(result.ErrorCode));
    }

    public void Dispose() => _disposable.Dispose();
}
