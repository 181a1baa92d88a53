using Kestro.Json;
using Newtonsoft.Json.Linq;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

public interface IAppsflyerConversionDataReceiver
{
    IObservable<IAfConversionMessage> ConversionData { get; }
}

/// <summary>Starts the attribution service once the player has answered the question of consent, and converts its
/// data.</summary>
public sealed class PexaAppsFlyer(IAttribution service, IGoogleMobileAdsConsent consent)
    : IAppsflyerConversionDataReceiver,
        IDisposable
{
    /// <summary>Keys of the values in a referral link that name the player who has sent it; see
    /// <see cref="ReferrerInfo"/>.</summary>
    public const string DEEP_LINK_PLAYER_ID_KEY = "deep_link_sub1",
        DEEP_LINK_WORLD_KEY = "deep_link_sub2";

    readonly SerialDisposable _errors = new();
    readonly SerialDisposable _links = new();
    readonly ReactiveEvent<IReadOnlyDictionary<string, object>> _appOpenAttribution = new();

    /// <summary>The values of the link that has opened the game.</summary>
    public IObservable<IReadOnlyDictionary<string, object>> AppOpenAttribution => _appOpenAttribution;

    public IObservable<IAfConversionMessage> ConversionData =>
        service
            .ConversionData.Do(text => Log.Info($"[Appsflyer] OnConversionDataSuccess: {text}"))
            .Select(text => new AfConversionMessage(JObject.Parse(text)));

    /// <summary>Starts the service. Only the first call has an effect.</summary>
    public void StartAppsFlyer(string devKey, string appId, Func<string> userId)
    {
        if (_errors.Disposable != null)
            return;
        Log.Info("[Appsflyer] SDK initialization started.");
        _errors.Disposable = service.Errors.Subscribe(error => Log.Error(error));
        _links.Disposable = service.AppOpenAttribution.Subscribe(OnAppOpenAttribution);
        service.Prepare(devKey, appId);
        consent.RequestConsent(_ =>
        {
            service.EnableTcfDataCollection(true);
            service.Start(userId());
            Log.Info("[Appsflyer] SDK is initialized.");
        });
    }

    public void Dispose()
    {
        _errors.Dispose();
        _links.Dispose();
        _appOpenAttribution.Complete();
    }

    void OnAppOpenAttribution(string text)
    {
        Log.Info($"[Appsflyer] OnAppOpenAttribution: {text}");
        _appOpenAttribution.Raise(JsonHelper.ParseSafe(text).ToObject<Dictionary<string, object>>()!);
    }
}
