/*
 * Adds a row with which the player connects the platform's login. A click blocks the input and
 * asks the service to authorize. Success, refusal and failure all pass through OnAuthorized, which
 * lifts the block and then either sends the token to the server or shows a toast.
 */
using Kestro.UIBlocker;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Platform.Accounts;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The settings row that links the platform's login to this account. All input is blocked until the platform has
/// answered.
/// </summary>
public sealed class PlatformLoginSettingsRows(
    ISecondaryGameService service,
    IAccountProvider accounts,
    IMediator mediator,
    IUIBlockerDataQueue blocker,
    IToastPublisher toasts
) : IGameSettingsRows, IDisposable
{
    readonly SerialDisposable _attempt = new();
    /// <summary>
    /// The block in force, or null if there is none. It is needed to remove that same block from
    /// the queue.
    /// </summary>
    UIBlockData? _blockData;

    public GameSettingsPosition Position => GameSettingsPosition.Account;

    public void AddRows(SettingsBuilder rows)
    {
        // Without an alias for the service there is nothing to connect, and the row is left out.
        if (service.ServiceAlias is not { } alias)
            return;
        var row = new ConnectSettingsElementModel(LabelModel.Alias(alias), accounts.HasPlatformLogin.Value);
        rows.AddElementWithDescription(row, "platform_login_desc");
        rows.Keep(accounts.HasPlatformLogin.Subscribe(row.SetState));
        rows.Keep(row.OnConnect.Subscribe(_ => Connect()));
    }

    public void Dispose()
    {
        _attempt.Dispose();
        // After the attempt is disposed its answer no longer arrives, so the block has to be
        // lifted here.
        Unblock();
    }

    void Connect()
    {
        // Blocking comes first: if Authorize answered at once, a later block would never be
        // lifted.
        BlockUi($"Authorize {service.ServiceAlias}");
        _attempt.Disposable = service.Authorize().Subscribe(OnAuthorized, OnBroken);
    }

    void OnBroken(Exception error)
    {
        Log.Exception(error);
        // An error is treated like a refusal, so it lifts the block and shows the toast as well.
        OnAuthorized(false);
    }

    void OnAuthorized(bool isConnected)
    {
        Unblock();
        if (isConnected)
            mediator
                .Dispatch(new AccountCommand.AddExtraAccount(service.GetAuthToken(), accounts.CurrentAuthType))
                .Subscribe(_ => { }, error => Log.Warning($"The account stays as it was: {error.Message}"));
        else
        {
            Log.Info($"{service.ServiceAlias} Not connected");
            toasts.Publish(new ToastModel(LabelModel.Alias("platform_not_connected")));
        }
        accounts.UpdateAccounts();
    }

    void BlockUi(string reason)
    {
        // A second block would overwrite the reference to the first, which could then not be
        // removed any more.
        if (_blockData != null)
        {
            Log.Error("Ui already blocked");
            return;
        }
        _blockData = new UIBlockerBuilder().BlockAll().Build(reason);
        blocker.Enqueue(_blockData, UIBlockQueuePriority.System);
    }

    void Unblock()
    {
        if (_blockData != null)
            blocker.Dequeue(_blockData);
        _blockData = null;
    }
}
