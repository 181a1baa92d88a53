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

/// <summary>Videos that the player is rewarded for.</summary>
public interface IAdMediation
{
    IObservable<AdEvent> Events { get; }

    /// <summary>Where it takes the player to be; null until it has started.</summary>
    string? CountryCode { get; }

    void SetUserConsent(bool isGiven);

    /// <summary>Tells once whether it has started.</summary>
    IObservable<bool> Start(string key, string userId, IEnumerable<string> units);
    bool IsReady(string unit);
    void Load(string unit);
    void Show(string unit, string placement);
}

/// <summary>The screens that an ad service has for testers.</summary>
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

/// <summary>What the player allows advertisers. The streams tell once: an error's text, or null.</summary>
public interface IConsent
{
    ConsentStatus Status { get; }

    /// <summary>Whether ads may be chosen for him: at once and with each change. False until he has said yes.</summary>
    IObservable<bool> IsGiven { get; }

    IObservable<string?> Update();
    IObservable<string?> ShowForm();
    void Reset();
}
