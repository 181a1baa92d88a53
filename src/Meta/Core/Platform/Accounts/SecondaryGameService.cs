/*
 * Turns the gaming service's callback login into a stream and pairs its verification token with a
 * fixed auth type. Calls go straight to the service, and no login result is kept here. The service
 * is created elsewhere, but disposing this class cleans it up.
 */
using Kestro.GamingService;
using Kestro.Networking.Proto;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>The platform's own login service, which exists beside the maker's account.</summary>
public interface ISecondaryGameService
{
    string? ServiceAlias { get; }
    GamingService GamingService { get; }
    AuthType AuthType { get; }

    /// <summary>Each subscription starts an attempt, and gets one value that tells whether it has succeeded. The stream
    /// never completes.</summary>
    IObservable<bool> Authorize();
    AuthToken GetAuthToken();
}

public sealed class SecondaryGameService : ISecondaryGameService, IInitializable, IDisposable
{
    readonly GamingSettingsInfo _gamingSettingsInfo;

    public SecondaryGameService(GamingService gamingService, AuthType authType, GamingSettingsInfo gamingSettingsInfo)
    {
        GamingService = gamingService;
        AuthType = authType;
        _gamingSettingsInfo = gamingSettingsInfo;
        Log.Info($"[GameService] Secondary auth type {authType}");
    }

    public string? ServiceAlias => GamingService.ServiceAlias;
    public GamingService GamingService { get; }
    public AuthType AuthType { get; }

    public void Initialize() => (GamingService as IInitializable)?.Initialize();

    /// <summary>
    /// The service's status becomes a single flag: Successful gives true, and any other status
    /// gives false. Unsubscribing doesn't cancel an attempt that has started, because the returned
    /// disposable is empty.
    /// </summary>
    public IObservable<bool> Authorize() =>
        Observable.Create<bool>(observer =>
        {
            GamingService.authorize(
                status => observer.OnNext(status == GamingService.AuthStatus.Successful),
                _gamingSettingsInfo,
                preferSilent: false
            );
            return Disposable.Empty;
        });

    /// <summary>
    /// The token is read from the service on each call, so it isn't cached here.
    /// </summary>
    public AuthToken GetAuthToken() => new() { Type = AuthType, Data = GamingService.getVerificationToken() };

    public void Dispose() => GamingService.CleanUp();
}
