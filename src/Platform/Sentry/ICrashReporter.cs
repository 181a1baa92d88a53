using Engine.Hosting;

namespace Pexa.Platform;

/// <summary>Service that receives error reports. A build that has one provides the implementation. It may need time to
/// become available.</summary>
public interface ICrashReporter
{
    void SetUserId(string id);
    void SetCustomKey(string key, string value);
    void LogException(string message);
}

public interface ICrashlyticsKeySetter
{
    void SetCustomKey(string key, string value);
}

public sealed class CrashlyticsKeySetter(IFirebaseInitializeStatus status, ICrashReporter reporter)
    : ICrashlyticsKeySetter
{
    public void SetCustomKey(string key, string value)
    {
        if (status.FirebaseAvailable.Value)
            reporter.SetCustomKey(key, value);
        else
            Log.Info($"Firebase is not yet available when try Crashlytics.SetCustomKey({key}, {value})");
    }
}

/// <summary>Logs the keys in builds without a crash reporting service.</summary>
public sealed class DummyCrashlyticsKeySetter : ICrashlyticsKeySetter
{
    public void SetCustomKey(string key, string value) =>
        Log.Info($"Crashlytics not handled on current platform. Logged action - ({key}, {value})");
}
