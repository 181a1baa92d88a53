using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Hosting;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Platform.Advertising;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.EventTracker;

public interface IAppsflyerConversionDataReceiver
{
    IObservable<AfConversionMessage> ConversionData { get; }
}

/// <summary>Starts attribution once the question of consent is settled, and reads its answers.</summary>
public sealed class PexaAppsFlyer(IAttribution service, IGoogleMobileAdsConsent consent)
    : IAppsflyerConversionDataReceiver,
        IDisposable
{
    readonly SerialDisposable _errors = new();

    public IObservable<AfConversionMessage> ConversionData =>
        service
            .ConversionData.Do(text => Log.Info($"[Appsflyer] OnConversionDataSuccess: {text}"))
            .Select(text => new AfConversionMessage(JObject.Parse(text)));

    /// <summary>Only the first call counts.</summary>
    public void StartAppsFlyer(string devKey, string appId, Func<string> userId)
    {
        if (_errors.Disposable != null)
            return;
        Log.Info("[Appsflyer] SDK initialization started.");
        _errors.Disposable = service.Errors.Subscribe(error => Log.Error(error));
        service.Prepare(devKey, appId);
        consent.RequestConsent(_ =>
        {
            service.Start(userId());
            Log.Info("[Appsflyer] SDK is initialized.");
        });
    }

    public void Dispose() => _errors.Dispose();
}
