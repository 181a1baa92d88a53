using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Advertising;

public interface IGoogleMobileAdsConsent
{
    /// <summary>Whether the player has consented. The stream gives the current value at once and then each
    /// change.</summary>
    IObservable<bool> IsGiven { get; }

    /// <param name="onComplete">Is called with whether the question is settled, no matter what the answer was. It is
    /// also called after a failure.</param>
    void RequestConsent(Action<bool>? onComplete = null);
    void ConsentReject();
}

/// <summary>Finds out whether the player must be asked for consent, and asks them. Requests that are made in the
/// meantime share the same form.</summary>
public sealed class GoogleMobileAdsConsent(IConsent consent, IAdConfigProvider config)
    : IGoogleMobileAdsConsent,
        IDisposable
{
    const string Tag = "[GoogleMobileAdsConsent]";

    readonly CompositeDisposable _requests = [];
    Action<bool>? _waiting;
    bool _isUpdated;
    bool _isInProgress;

    public IObservable<bool> IsGiven => consent.IsGiven;
    public bool ConsentObtained => consent.Status is ConsentStatus.Obtained or ConsentStatus.NotRequired;

    public void RequestConsent(Action<bool>? onComplete = null)
    {
        Log.Info($"{Tag} Request. Current status: {consent.Status}");
        if (ConsentObtained)
        {
            onComplete?.Invoke(true);
            return;
        }
        _waiting += onComplete;
        if (_isInProgress)
            return;
        _isInProgress = true;
        if (_isUpdated)
            ShowForm();
        else
            _requests.Add(consent.Update().Subscribe(OnUpdated));
    }

    public void ConsentReject()
    {
        consent.Reset();
        Log.Info($"{Tag} Reset ConsentInformation");
    }

    /// <summary>Logs which devices and which region the settings name, so that a tester can check them.</summary>
    public ConsentDebugSettings GetTestData()
    {
        var test = config.GetGoogleAdsConsentDebugSettings();
        var devices = string.Join('|', test.TestDeviceHashedIds);
        Log.Info($"{Tag} Set test data: TestDeviceHashedIds: {devices} DebugGeography: {test.DebugGeography}");
        return test;
    }

    public void Dispose() => _requests.Dispose();

    void OnUpdated(string? error)
    {
        LogResult("Update", error);
        _isUpdated = error == null;
        if (_isUpdated)
            ShowForm();
        else
            Finish();
    }

    void ShowForm()
    {
        Log.Info($"{Tag} Request Consent Form");
        _requests.Add(consent.ShowForm().Subscribe(OnFormClosed));
    }

    void OnFormClosed(string? error)
    {
        Finish();
        LogResult("Show Consent Form", error);
    }

    void Finish()
    {
        var waiting = _waiting;
        _waiting = null;
        _isInProgress = false;
        waiting?.Invoke(ConsentObtained);
    }

    void LogResult(string step, string? error) =>
        Log.Info($"{Tag} {step}. {(error == null ? "Success" : $"Failed. Error: {error}")}. Status: {consent.Status}");
}

/// <summary>Never asks the player. The question counts as settled, but consent as not given.</summary>
public sealed class MockGoogleMobileAdsConsent : IGoogleMobileAdsConsent
{
    public IObservable<bool> IsGiven => Observable.Return(false);

    public void RequestConsent(Action<bool>? onComplete = null) => onComplete?.Invoke(true);

    public void ConsentReject() { }
}
