using Kestro.GamingService;

namespace Pexa.Meta.Network;

/// <summary>Waits for the PC store's ticket for this connection, and passes it to the next step. Only builds for that
/// store have this step in their chain.</summary>
public sealed class SteamTicketNetworkState(
    GamingService gamingService,
    IAppSettings<SteamSettings> settings,
    PexaSFSConnection connection
) : NetworkStateBase
{
    const string NoTicket = "Failed to get WebAPI ticket";

    readonly SerialDisposable _polling = new();

    public override void Start(object? data)
    {
        gamingService.SetExtraData(connection.SessionToken);
        var interval = settings.Settings.TicketNetworkStateCheckTokenIntervalMs / 1000f;
        var tickets = Streams
            .Every(interval, unscaled: true)
            .Select(_ => gamingService.getVerificationToken())
            .Where(ticket => !string.IsNullOrEmpty(ticket));
        var timeout = Streams.After(settings.Settings.TicketNetworkStateTimeoutSeconds, unscaled: true);
        _polling.Disposable = tickets
            .TakeUntil(timeout)
            .FirstAsync()
            .Subscribe(ticket => OnSuccess(ticket), _ => OnFail(NoTicket));
    }

    public override void Cleanup() => _polling.Dispose();

    public override void Stop()
    {
        _polling.Dispose();
        Disconnect();
    }
}
