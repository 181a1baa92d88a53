/*
 * Listens to the network chain for the news that a newer version is required and then queues a
 * popup with a single button. Where the launcher does the update, the button quits the game;
 * elsewhere it opens the store page. Initialize has to run before anything is heard, and Dispose
 * ends the listening as well as the button's handler.
 */
using Pexa.Meta.Network;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows a message box that can't be closed when the server requires a newer version of the game.</summary>
public sealed class CheckOnApplicationNewVersionModel(
    IMediator mediator,
    IDialogDataQueue dialogDataQueue,
    IToastPublisher toasts,
    PexaNetworkChainObserver networkChain
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _disposable = [];

    /// <summary>True on a platform whose launcher updates the game after it has exited.</summary>
    static bool UpdatesOnExit => PlatformProvider.GetPlatform() == PlatformProvider.Platform.Steam;

    /// <summary>
    /// Each call adds a further subscription, so calling it twice would queue two popups for one
    /// event.
    /// </summary>
    public void Initialize() =>
        _disposable.Add(networkChain.OnApplicationHaveNewVersionInStore.Subscribe(_ => ShowPopup()));

    public void Dispose() => _disposable.Dispose();

    void ShowPopup()
    {
        var button = ButtonPresentationModel.Primary(UpdatesOnExit ? "exit" : "to_store");
        var message = LabelModel.Alias(
            UpdatesOnExit ? "steam_new_version_description" : "download_new_version_description"
        );
        // Kept with the model rather than the popup, so the button works until the model is
        // disposed.
        _disposable.Add(button.OnClick.Subscribe(_ => GoToUpdate()));
        dialogDataQueue.Enqueue(
            new UnclosableMessagePopupData(
                LabelModel.Alias("system_message_warning_titile"),
                message,
                new PoolableButtonsPresentationModel(button),
                DialogsQueuePriority.System
            )
            {
                ShowLeaveButton = !UpdatesOnExit,
            }
        );
    }

    /// <summary>
    /// Without a launcher that updates on exit, the page comes from the store query. A null or
    /// empty address opens nothing and is just logged.
    /// </summary>
    void GoToUpdate()
    {
        if (UpdatesOnExit)
            ApplicationUtils.QuitApplication();
        else if (mediator.Dispatch(new StoreURLsQuery.GetURL()) is { Length: > 0 } url)
            toasts.OpenInBrowser(url);
        else
            Log.Warning("Update to a new version is not supported on this platform");
    }
}
