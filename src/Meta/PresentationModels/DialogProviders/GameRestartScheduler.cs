/*
 * Restarts the game after an error or the deletion of the account, once the player has seen a
 * notice. Each path first calls Disconnect, which holds back requests and drops the connection,
 * and then RestartAfter, which waits for the notice. When that reports back, requests are released
 * and the restarter runs. Disposing the scheduler while a notice is open cancels the restart that
 * waits for it.
 */
using Kestro.Networking;
using Kestro.Offline.Queue;
using Pexa.Meta.Network;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public sealed class GameRestartScheduler(
    IConnectionHolder<IAProtocolDefinition> connectionHolder,
    PexaNetworkChain networkChain,
    IGameRestarter gameRestarter,
    IErrorNotifier<int> codeNotifier,
    IErrorNotifier<string> aliasNotifier,
    DarkPocket darkPocket,
    IOfflineRequestQueue offlineRequestQueue,
    IUserDataCleaner userDataCleaner,
    IDialogDataQueue dialogQueue
) : IGameRestartScheduler, IDisposable
{
    readonly CompositeDisposable _disposable = [];
    /// <summary>
    /// Entered in Disconnect and left just before the restart, so requests are held for as long as
    /// the notice is open.
    /// </summary>
    readonly DarkPocketSingleEnter _holdRequests = new(darkPocket, nameof(GameRestartScheduler));

    public void ScheduleRestartWithErrorNotify(int errorCode)
    {
        Disconnect();
        RestartAfter(codeNotifier.CreateNotify(errorCode), () => gameRestarter.Restart(errorCode));
    }

    public void ScheduleRestartWithErrorNotify(string alias)
    {
        Disconnect();
        RestartAfter(aliasNotifier.CreateNotify(alias), () => gameRestarter.Restart(alias));
    }

    /// <summary>Tells the player that their account was deleted. However they
    /// close the notice, the game restarts.</summary>
    public void ScheduleAccountErasedNotify()
    {
        Disconnect();
        // The queued requests and the user data go before the notice is shown, so they are gone
        // even if the player quits without closing it.
        offlineRequestQueue.Clear();
        userDataCleaner.Clean();
        var buttons = new PoolableButtonsPresentationModel(
            ButtonPresentationModel.OkButton,
            ButtonPresentationModel.CancelButton
        );
        var popup = new MessagePopupData(
            LabelModel.Alias("account_deletion_kick_message_header"),
            LabelModel.Alias("account_deletion_kick_message_body"),
            buttons,
            closeOnBackgroundClick: true
        );
        // Subscribed before the popup is queued, so that its closing can't be missed. Both buttons
        // and a click on the background lead here through OnClose.
        RestartAfter(popup.OnClose, () => gameRestarter.Restart("Account deletion kick"));
        dialogQueue.Enqueue(popup);
    }

    public void Dispose() => _disposable.Dispose();

    void Disconnect()
    {
        // Requests are held before the chain stops and the connection is unregistered, so that
        // none is started while these are being taken down.
        _holdRequests.Enter();
        networkChain.StopChain();
        connectionHolder.Unregister();
    }

    /// <summary>
    /// Only the first value of the notice counts, so a notice that reports twice still restarts the
    /// game once. The hold is left before the restart, which would otherwise begin with requests
    /// still held.
    /// </summary>
    void RestartAfter(IObservable<Unit> notice, Action restart) =>
        _disposable.Add(
            notice
                .Take(1)
                .Subscribe(_ =>
                {
                    _holdRequests.Exit();
                    restart();
                })
        );
}
