using System.Net.NetworkInformation;
using Engine.Hosting;

namespace Kestro.WebRequest;

/// <summary>Whether the internet can be reached, by a small request whose answer counts for a while. The first one has to be asked for.</summary>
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
    InternetAccessibilityType accessibility;
    long lastCheckTime;
    KestroWebRequest? _currentRequest;
    bool isChecking;

    public void StartInternetAccessibilityCheck()
    {
        if (isChecking)
            return;
        isChecking = true;
        var request = kestroWebHelper.SendRequest(_internetCheckerUrl, OnGetRequest, OnGetRequest, checkCert: true);
        if (isChecking)
            _currentRequest = request;
    }

    void OnGetRequest(KestroWebRequest request)
    {
        accessibility = IsResponseCodeValid(request.WebRequest?.ResponseCode ?? 0)
            ? InternetAccessibilityType.Available
            : InternetAccessibilityType.NotAvailable;
        lastCheckTime = Environment.TickCount64;
        Say($"Get internet accessibility response: [{accessibility}]");
        _currentRequest = null;
        isChecking = false;
    }

    /// <summary>An answer that is too old is given once more while a new one is asked for.</summary>
    public InternetAccessibilityType GetInternetAccessibility()
    {
        if (
            accessibility != InternetAccessibilityType.Unknown
            && Environment.TickCount64 - lastCheckTime > _invalidateLastInternetCheckTimeSeconds * 1000
        )
        {
            Log.Warning(
                $"[{GetType()}]; Internet accessibility status is invalidate by time. Passed more than [{_invalidateLastInternetCheckTimeSeconds}] seconds"
            );
            StartInternetAccessibilityCheck();
        }
        return accessibility;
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
        isChecking = false;
        accessibility = InternetAccessibilityType.Unknown;
    }

    public static bool IsResponseCodeValid(long code) => code is >= 200 and < 300;

    void Say(string text) => Log.Info($"[{GetType()}]; {text}");
}
