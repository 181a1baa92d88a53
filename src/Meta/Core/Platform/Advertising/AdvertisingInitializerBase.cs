/*
 * Runs the start of an ad network as a chain: Init waits for the policy, OnAgreed requests
 * consent, and the subclass starts the network in InitInternal. The subclass reports readiness
 * through SetInitialized, and until then Initialized stays false.
 */
namespace Pexa.Meta.Platform.Advertising;

public interface IAdvertisingInitializable
{
    AdvertisingType Type { get; }
    IReadOnlyReactiveProperty<bool> Initialized { get; }
    void Init(string userId);
}

/// <summary>Starts an ad network once the player has accepted the privacy policy and, if the settings require it, has
/// answered the consent form.</summary>
public abstract class AdvertisingInitializerBase(
    IGoogleMobileAdsConsent consent,
    IAppSettings<AdsConsentSettings> consentSettings,
    IPrivacyPolicyModel policy
) : IAdvertisingInitializable, IDisposable
{
    readonly ReactiveProperty<bool> _initialized = new();
    readonly SerialDisposable _agreement = new();

    public abstract AdvertisingType Type { get; }
    public IReadOnlyReactiveProperty<bool> Initialized => _initialized;

    protected IGoogleMobileAdsConsent Consent => consent;

    public void Init(string userId)
    {
        if (string.IsNullOrWhiteSpace(userId))
        {
            Log.Error("[ADS] UserID is null");
            return;
        }
        var waitsForConsent = consentSettings.Settings.UseGoogleAdGDPR;
        Log.Info($"[ADS] UseGoogleAdGDPR = {waitsForConsent}");
        // Assigning to the serial disposable drops the subscription of an earlier Init call, so
        // only the latest user ID is waited for.
        _agreement.Disposable = policy
            .IsAgree.Where(agrees => agrees)
            .Subscribe(_ => OnAgreed(userId, waitsForConsent));
    }

    public virtual void Dispose() => _agreement.Dispose();

    protected abstract void InitInternal(string userId);

    protected void SetInitialized(bool value) => _initialized.Value = value;

    void OnAgreed(string userId, bool waitsForConsent)
    {
        // The callback ignores its argument, so the network starts even if consent wasn't settled.
        // Without the setting, consent is still requested, but the start doesn't wait for it.
        consent.RequestConsent(waitsForConsent ? _ => InitInternal(userId) : null);
        if (!waitsForConsent)
            InitInternal(userId);
    }
}
