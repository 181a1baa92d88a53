namespace Pexa.Meta.Platform.Advertising;

public enum ATTrackingManagerAuthorizationStatus
{
    Restricted,
    NotDetermined,
    Denied,
    Authorized,
}

/// <summary>Asks whether the operating system lets advertisers track the player across programs.</summary>
public interface IATTManager
{
    IReadOnlyReactiveProperty<bool> ATTAuthorizationRequested { get; }
    ATTrackingManagerAuthorizationStatus ATTrackingManagerAuthorizationStatus { get; }

    /// <summary>Shows the operating system's question, if it has one.</summary>
    void RequestATTAuthorization();
}

/// <summary>A desktop system has no such question, so the status stays denied.</summary>
public sealed class ATTManager : IATTManager, IDisposable
{
    readonly ReactiveProperty<bool> _requested = new();

    public IReadOnlyReactiveProperty<bool> ATTAuthorizationRequested => _requested;
    public ATTrackingManagerAuthorizationStatus ATTrackingManagerAuthorizationStatus { get; private set; } =
        ATTrackingManagerAuthorizationStatus.Denied;

    public void RequestATTAuthorization() { }

    /// <summary>Handles the operating system's answer. An unknown status counts as denied.</summary>
    public void OnATTrackingAuthorizationRequested(int status)
    {
        Log.Info($"[ATTManager] ATTrackingAuthorizationRequested. Status {status}");
        var answer = (ATTrackingManagerAuthorizationStatus)status;
        ATTrackingManagerAuthorizationStatus = Enum.IsDefined(answer)
            ? answer
            : ATTrackingManagerAuthorizationStatus.Denied;
        _requested.Value = true;
    }

    public void Dispose() => _requested.Dispose();
}

/// <summary>Is used in a build without ads. The question is never answered.</summary>
public sealed class DummyATTManager : IATTManager, IDisposable
{
    readonly ReactiveProperty<bool> _requested = new();

    public IReadOnlyReactiveProperty<bool> ATTAuthorizationRequested => _requested;
    public ATTrackingManagerAuthorizationStatus ATTrackingManagerAuthorizationStatus =>
        ATTrackingManagerAuthorizationStatus.NotDetermined;

    public void RequestATTAuthorization() { }

    public void Dispose() => _requested.Dispose();
}
