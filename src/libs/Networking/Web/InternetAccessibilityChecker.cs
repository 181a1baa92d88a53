using System.Net.NetworkInformation;

namespace Kestro.WebRequest;

/// <summary>Whether the internet can be reached, by a small request whose answer counts for a while. The first one has
/// to be asked for.</summary>
public sealed class InternetAccessibilityChecker(
    string internetCheckerUrl,
    float invalidateLastInternetCheckTimeSeconds,
    IKestroWebSend kestroWebHelper
)
{
    public enum InternetAccessibilityType
    {
        Unknown,
        Available,
        NotAvailable,
    }

    string _internetCheckerUrl = internetCheckerUrl;
    float _invalidateLastInternetCheckTimeSeconds = invalidateLastInternetCheckTimeSeconds;
    InternetAccessibilityType _accessibility;
    long _lastCheckTime;
    KestroWebRequest? _currentRequest;
    bool _isChecking;

    public void StartInternetAccessibilityCheck()
    {
        if (_isChecking)
            return;
        _isChecking = true;
        var request = kestroWebHelper.SendRequest(_internetCheckerUrl, OnGetRequest, OnGetRequest, checkCert: true);
        if (_isChecking)
            _currentRequest = request;
    }

    void OnGetRequest(KestroWebRequest request)
    {
        _accessibility = IsResponseCodeValid(request.WebRequest?.ResponseCode ?? 0)
            ? InternetAccessibilityType.Available
            : InternetAccessibilityType.NotAvailable;
        _lastCheckTime = Environment.TickCount64;
        Say($"Get internet accessibility response: [{_accessibility}]");
        _currentRequest = null;
        _isChecking = false;
    }

    /// <summary>An answer that is too old is given once more while a new one is asked for.</summary>
    public InternetAccessibilityType GetInternetAccessibility()
    {
        if (
            _accessibility != InternetAccessibilityType.Unknown
            && Environment.TickCount64 - _lastCheckTime > _invalidateLastInternetCheckTimeSeconds * 1000
        )
        {
            Log.Warning(
                $"[{GetType()}]; Internet accessibility status is invalidate by time. Passed more than [{_invalidateLastInternetCheckTimeSeconds}] seconds"
            );
            StartInternetAccessibilityCheck();
        }
        return _accessibility;
    }

    public InternetAccessibilityType GetComplexInternetAccessibility() =>
        GetInternetAccessibility() == InternetAccessibilityType.NotAvailable
        || !NetworkInterface.GetIsNetworkAvailable()
            ? InternetAccessibilityType.NotAvailable
            : InternetAccessibilityType.Available;

    public void SetInternetCheckerUrl(string url) =>
        Say($"Internet checker url changed to new one: [{_internetCheckerUrl = url}]");

    public void SetInvalidateLastInternetCheckTime(float seconds) =>
        Say(
            $"Invalidate last internet check time changed to new one: [{_invalidateLastInternetCheckTimeSeconds = seconds}]"
        );

    public void Clear()
    {
        _currentRequest?.Abort();
        _currentRequest = null;
        _isChecking = false;
        _accessibility = InternetAccessibilityType.Unknown;
    }

    public static bool IsResponseCodeValid(long code) => code is >= 200 and < 300;

    void Say(string text) => Log.Info($"[{GetType()}]; {text}");
}
