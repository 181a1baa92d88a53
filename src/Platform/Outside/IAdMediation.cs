namespace Pexa.Platform.Outside;

public enum AdEventKind
{
    Loaded,
    LoadFailed,
    Displayed,
    RevenuePaid,
    Hidden,
    DisplayFailed,
    RewardReceived,
    Clicked,
}

public sealed record AdInfo(string NetworkName, string Format, string Placement, double Revenue);

public sealed record AdEvent(
    AdEventKind Kind,
    string Unit,
    AdInfo? Info = null,
    (int Code, string Message)? Error = null,
    (string Label, int Amount)? Reward = null
);

/// <summary>Service that shows rewarded videos.</summary>
public interface IAdMediation
{
    IObservable<AdEvent> Events { get; }

    /// <summary>Country that the service assumes for the player; null until it has started.</summary>
    string? CountryCode { get; }

    void SetUserConsent(bool isGiven);

    /// <summary>Starts the service. The stream reports once whether that worked.</summary>
    IObservable<bool> Start(string key, string userId, IEnumerable<string> units);
    bool IsReady(string unit);
    void Load(string unit);
    void Show(string unit, string placement);
}

/// <summary>Debug screens of an ad service, for testers.</summary>
public interface IAdDebuggers
{
    void ShowMediationDebugger();
    void ShowCreativeDebugger();
}

public enum ConsentStatus
{
    Unknown,
    NotRequired,
    Required,
    Obtained,
}

/// <summary>The player's consent to personal ads. The streams of its methods report once: the text of an error, or
/// null.</summary>
public interface IConsent
{
    ConsentStatus Status { get; }

    /// <summary>Whether ads may be personalised: reports the current state at once, then each change. It is false until
    /// the player agrees.</summary>
    IObservable<bool> IsGiven { get; }

    IObservable<string?> Update();
    IObservable<string?> ShowForm();
    void Reset();
}
