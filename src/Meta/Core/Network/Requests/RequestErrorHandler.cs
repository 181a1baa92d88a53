/*
 * Sorts the common errors of a finished request by how much they disturb the game: some only show
 * a notice, some restart the connection and some restart the game once the notice has answered.
 * The choice depends on whether the request blocks and whether the player is inside the dark
 * pocket.
 */
using CommonError = Kestro.Networking.Proto.RequestErrorCode;
using PlayerError = quibDTO.RequestErrorCode;

namespace Pexa.Meta.Network;

/// <summary>Is called at the end of every request, after the caller, and handles the errors that any request may
/// have.</summary>
public sealed class RequestErrorHandler(
    IConnectionRestarter connectionRestarter,
    IErrorNotifier<int> errorNotifier,
    IGameRestarter gameRestarter,
    IDarkPocketState darkPocket
) : IRequestErrorHandler, IDisposable
{
    /// <summary>
    /// Holds the latest notice that leads to a restart. Assigning a new one disposes the one
    /// before, so an earlier notice no longer triggers its own restart.
    /// </summary>
    readonly SerialDisposable _disposable = new();

    public bool ShouldHandleErrors(string cmd) =>
        !cmd.Equals(MSP.Request.PING.Name, StringComparison.OrdinalIgnoreCase);

    public void HandleCommonErrors(NetworkEvent e)
    {
        // Read first, because the calls below mark errors as handled themselves and would hide
        // what the caller did.
        var isHandledByCaller = e.WasErrorHandled;
        if (e.HandleErrors(PlayerError.PlayerNotFound))
            NotifyAndRestart(e);
        if (e.HandleErrors(CommonError.InvalidConfigVersion))
            connectionRestarter.RestartConnection("Need to download new configs", false);

        // A caller that has handled the error repeats the request itself, as the offline queue does.
        if (isHandledByCaller)
            return;
        if (!e.isBlocking || (e.IsIgnoreDarkPocket() && darkPocket.IsInside))
            HandleNonBlocking(e);
        else
            HandleBlocking(e);
        Notify(e, PlayerError.NotEnoughPermissions);
    }

    public void Dispose() => _disposable.Dispose();

    void HandleNonBlocking(NetworkEvent e)
    {
        Notify(e, CommonError.ServerOverload);
        // Inside the dark pocket, only a change of the player that ignores the pocket is worth a
        // notice. Other cancellations and timeouts there are marked as handled silently.
        var isWorthTelling = !darkPocket.IsInside || (e.IsStateChange() && e.IsIgnoreDarkPocket());
        if (isWorthTelling)
            Notify(e, ClientRequestError.ClientCanceled, ClientRequestError.ClientTimeout);
        else
            e.HandleErrors(ClientRequestError.ClientCanceled, ClientRequestError.ClientTimeout);
    }

    void HandleBlocking(NetworkEvent e)
    {
        if (Notify(e, CommonError.ServerOverload))
            connectionRestarter.RestartConnection("ServerOverload", true);
        // CommonError.Error is dealt with only here; a non-blocking request leaves it unhandled.
        if (e.HandleErrors(ClientRequestError.ClientCanceled, ClientRequestError.ClientTimeout, CommonError.Error))
            NotifyAndRestart(e);
    }

    bool Notify(NetworkEvent e, params ReadOnlySpan<Enum> codes)
    {
        if (!e.HandleErrors(codes))
            return false;
        errorNotifier.CreateNotify(e.errorCode).Subscribe();
        return true;
    }

    void NotifyAndRestart(NetworkEvent e) =>
        _disposable.Disposable = errorNotifier
            .CreateNotify(e.errorCode)
            .Subscribe(_ => gameRestarter.Restart(e.errorCode));
}
