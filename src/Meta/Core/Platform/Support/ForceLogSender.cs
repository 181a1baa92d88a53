using Quorl;

namespace Pexa.Meta.Platform.Support;

/// <summary>Sends the logs without asking the player: when the server requests them, and after a crash.</summary>
public sealed class ForceLogSender(
    PexaNetworkChainObserver chainObserver,
    IUserDataSender userDataSender,
    PlayerPrefsBase prefs
) : IInitializable, IDisposable
{
    const string LOG_PREFIX = "fsl";
    const int REQUEST_LOG_DAYS_THRESHOLD = 3;

    IDisposable? _disposable;

    public void Initialize()
    {
        _disposable = chainObserver.PlayerReceived.Subscribe(OnPlayer);

        // If sending fails, the report is tried again at the next start.
        if (LastCrash.Time?.ToUnixTimeSeconds() is { } crash && crash != prefs.GetLastReportedTimeCrash())
            userDataSender.CollectAndSendUserData(LOG_PREFIX, () => OnReported(crash), null);
    }

    public void Dispose() => _disposable?.Dispose();

    void OnReported(long crash)
    {
        prefs.SetLastReportedTimeCrash(crash);
        prefs.Save();
    }

    void OnPlayer(pexaDTO.ExtendedPlayer player)
    {
        if (player.AdminLogDemand is not { } demand)
            return;
        var age = DateTime.UtcNow - DateTime.UnixEpoch.AddMilliseconds(demand.Value);
        if (age.Days < REQUEST_LOG_DAYS_THRESHOLD)
            userDataSender.CollectAndSendUserData(LOG_PREFIX, null, null);
    }
}
