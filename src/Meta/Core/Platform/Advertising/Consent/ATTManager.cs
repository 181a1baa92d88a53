namespace Pexa.Meta.Platform.Advertising;

public enum ATTrackingManagerAuthorizationStatus
{
    Restricted,
    NotDetermined,
    Denied,
    Authorized,
}

/// <summary>Whether the system lets advertisers follow the player across programs.</summary>
public interface IATTManager
{
    IReadOnlyReactiveProperty<bool> ATTAuthorizationRequested { get; }
    ATTrackingManagerAuthorizationStatus ATTrackingManagerAuthorizationStatus { get; }

    /// <summary>Shows the system's question, where it has one.</summary>
    void RequestATTAuthorization();
}

/// <summary>A desktop never asks, so there it stays denied.</summary>
public sealed class ATTManager : IATTManager, IDisposable
{
    readonly ReactiveProperty<bool> _requested = new();

    public IReadOnlyReactiveProperty<bool> ATTAuthorizationRequested => _requested;
    public ATTrackingManagerAuthorizationStatus ATTrackingManagerAuthorizationStatus { get; private set; } =
        ATTrackingManagerAuthorizationStatus.Denied;

    public void RequestATTAuthorization() { }

    /// <summary>For the system's answer. One that we don't know counts as a no.</summary>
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

/// <summary>For a build without ads, in which the question stays open.</summary>
public sealed class DummyATTManager : IATTManager, IDisposable
{
    readonly ReactiveProperty<bool> _requested = new();

    public IReadOnlyReactiveProperty<bool> ATTAuthorizationRequested => _requested;
    public ATTrackingManagerAuthorizationStatus ATTrackingManagerAuthorizationStatus =>
        ATTrackingManagerAuthorizationStatus.NotDetermined;

    public void RequestATTAuthorization() { }

    public void Dispose() => _requested.Dispose();
}
