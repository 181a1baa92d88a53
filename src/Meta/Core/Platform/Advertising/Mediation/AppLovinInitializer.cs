/*
 * Prepares rewarded video ads for one user. InitInternal looks up the settings for the server name
 * and platform, and refuses to start without a usable key and ad unit. Start passes consent on and
 * then either reuses a mediation that is already running or waits for a new start. Both paths end
 * in OnStarted, which sets up the video provider before the ads are marked as initialized.
 */
using Kestro.ConfigVersioning;
using Kestro.Libs.Platform;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Advertising;

public interface IAppLovinSettingsProvider
{
    AdvertisingSettings.AppLovinSettings? Find(string platform);
}

public sealed class AppLovinSettingsProvider(IAppSettings<AdvertisingSettings> ads, IAppSettings<ConfigVersion> version)
    : IAppLovinSettingsProvider
{
    /// <summary>
    /// The server name is read on each call, so a later initialization uses the configuration of
    /// that moment.
    /// </summary>
    public AdvertisingSettings.AppLovinSettings? Find(string platform) =>
        ads.Settings.GetAppLovinSettings(version.Settings.ServerName, platform);
}

/// <summary>Settings that start the mediation on any platform, with keys that no real service accepts.</summary>
public sealed class MockAppLovinSettingsProvider : IAppLovinSettingsProvider
{
    public AdvertisingSettings.AppLovinSettings Find(string platform) =>
        new("mock_applovin_sdk_key", "mock_rewarded_ad_unit");
}

/// <summary>Starts the mediation with this platform's key, and informs it whenever the player's consent
/// changes.</summary>
public sealed class AppLovinInitializer(
    IAdMediation mediation,
    AppLovinRewardedVideoProvider provider,
    IAppLovinSettingsProvider settingsProvider,
    IGoogleMobileAdsConsent consent,
    IAppSettings<AdsConsentSettings> consentSettings,
    IPrivacyPolicyModel policy
) : AdvertisingInitializerBase(consent, consentSettings, policy)
{
    const string REVENUE_CURRENCY = "USD";

    readonly SerialDisposable _start = new();
    readonly SerialDisposable _answers = new();
    bool _initializationInProgress;

    public override AdvertisingType Type => AdvertisingType.AppLovin;

    public override void Dispose()
    {
        base.Dispose();
        _start.Dispose();
        _answers.Dispose();
    }

    /// <summary>
    /// A repeated call during a running start does nothing, because _initializationInProgress is
    /// still true. Missing settings or blank values are logged and leave the ads uninitialized.
    /// </summary>
    protected override void InitInternal(string userId)
    {
        Log.Info("[ADS] Start init");
        var platform = PlatformExt.GetPlatformName();
        if (settingsProvider.Find(platform) is not { } settings)
            Skip($"AppLovinSettings are not found for platform={platform}!. Skipping initialization...");
        else if (string.IsNullOrWhiteSpace(settings.SdkKey) || string.IsNullOrWhiteSpace(settings.RewardedAdUnit))
            Skip(
                $"[ADS] Sdk key or ad units are missing in configs for platform {platform}! Skipping initialization..."
            );
        else if (!_initializationInProgress)
            Start(settings, userId);
    }

    void Skip(string reason)
    {
        Log.Error(reason);
        SetInitialized(false);
    }

    void Start(AdvertisingSettings.AppLovinSettings settings, string userId)
    {
        var unit = settings.RewardedAdUnit;
        // Subscribing comes before the start, so an answer that is given on subscription reaches
        // the mediation first. The SerialDisposable drops the previous subscription, so repeated
        // initializations don't report each answer twice.
        _answers.Disposable = Consent.IsGiven.Subscribe(mediation.SetUserConsent);
        // A known country code serves as the sign that the mediation has started before, so only
        // the provider is set up again.
        if (mediation.CountryCode != null)
        {
            OnStarted(unit, "[ADS] Reinitialized");
            return;
        }
        SetInitialized(false);
        // The flag must be set before subscribing: if the start finished at once, OnStarted would
        // clear it first and setting it later would block every further start.
        _initializationInProgress = true;
        _start.Disposable = mediation
            .Start(settings.SdkKey, userId, [unit])
            .Subscribe(_ => OnStarted(unit, "[ADS] Initialized"));
    }

    void OnStarted(string unit, string message)
    {
        provider.Init(unit, mediation.CountryCode ?? "", REVENUE_CURRENCY);
        SetInitialized(true);
        _initializationInProgress = false;
        Log.Info(message);
    }
}
