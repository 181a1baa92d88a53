/*
 * Remembers whether a request to a configurable address succeeded, and for how long that answer
 * counts. StartInternetAccessibilityCheck sends the request, and OnGetRequest, which handles
 * success and failure alike, stores the result and its time. GetInternetAccessibility reads that
 * state and renews it when it has expired. Clear returns to Unknown, from which no getter starts a
 * check.
 */
using System.Net.NetworkInformation;

namespace Kestro.WebRequest;

/// <summary>Checks with a small request whether the internet can be reached. The result is valid for a while. The first
/// check must be started by the caller.</summary>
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
    /// <summary>
    /// Milliseconds from Environment.TickCount64, which changes to the system clock don't affect.
    /// </summary>
    long _lastCheckTime;
    KestroWebRequest? _currentRequest;
    bool _isChecking;

    public void StartInternetAccessibilityCheck()
    {
        if (_isChecking)
            return;
        // Set before sending, because the callback may already run inside SendRequest.
        _isChecking = true;
        var request = kestroWebHelper.SendRequest(_internetCheckerUrl, OnGetRequest, OnGetRequest, checkCert: true);
        // If the callback has already run, the flag is false again and the finished request must
        // not be stored as the current one.
        if (_isChecking)
            _currentRequest = request;
    }

    void OnGetRequest(KestroWebRequest request)
    {
        // A request without a transfer counts as code 0 and therefore as NotAvailable.
        _accessibility = IsResponseCodeValid(request.WebRequest?.ResponseCode ?? 0)
            ? InternetAccessibilityType.Available
            : InternetAccessibilityType.NotAvailable;
        _lastCheckTime = Environment.TickCount64;
        LogInfo($"Get internet accessibility response: [{_accessibility}]");
        _currentRequest = null;
        _isChecking = false;
    }

    /// <summary>Returns the last result. If that is too old, a new check is started, but the old result is still
    /// returned.</summary>
    public InternetAccessibilityType GetInternetAccessibility()
    {
        // With a limit of 30 seconds, a result expires once it is more than 30000 ms old.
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

    /// <summary>
    /// Unknown counts as Available here as long as the system reports a network.
    /// </summary>
    public InternetAccessibilityType GetComplexInternetAccessibility() =>
        GetInternetAccessibility() == InternetAccessibilityType.NotAvailable
        || !NetworkInterface.GetIsNetworkAvailable()
            ? InternetAccessibilityType.NotAvailable
            : InternetAccessibilityType.Available;

    public void SetInternetCheckerUrl(string url) =>
        LogInfo($"Internet checker url changed to new one: [{_internetCheckerUrl = url}]");

    public void SetInvalidateLastInternetCheckTime(float seconds) =>
        LogInfo(
            $"Invalidate last internet check time changed to new one: [{_invalidateLastInternetCheckTimeSeconds = seconds}]"
        );

    public void Clear()
    {
        // Aborting comes first, so that if it calls OnGetRequest at once, the lines below still
        // restore Unknown.
        _currentRequest?.Abort();
        _currentRequest = null;
        _isChecking = false;
        _accessibility = InternetAccessibilityType.Unknown;
    }

    /// <summary>
    /// Redirects such as 302 don't count as valid.
    /// </summary>
    public static bool IsResponseCodeValid(long code) => code is >= 200 and < 300;

    void LogInfo(string text) => Log.Info($"[{GetType()}]; {text}");
}
