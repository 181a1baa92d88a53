/*
 * Keeps the state that decides whether a rating may be requested. The submission is a server
 * variable, the postponement is in the local preferences, and the requested flag lives only in
 * memory. Set and AskLater store their result and also report it to the events, which close the
 * dialog. Initialize makes sure that a player who hasn't rated yet has a time for the next
 * request.
 */
using Kestro.Networking;
using Pexa.Meta.Platform;
using Quorl;

namespace Pexa.Meta.PresentationModels;

public interface IRateUsStatusProvider
{
    bool WasSubmitted { get; }

    /// <summary>Whether the request for a rating, or a popup that follows it, is open.</summary>
    bool WasRequested { get; }

    bool AskedLater { get; }
    bool TimeBetweenShowPassed { get; }
}

public interface IRateUsStatusSetter
{
    bool RequestedFlag { set; }

    void Set(int stars);
    void AskLater();
}

public interface IRateUsCheatedStatus
{
    void SetSubmissionFlag();
    void ResetSubmissionFlag();
    void SetRequestedFlag();
    void ResetRequestedFlag();
    void SetAskedLaterFlag();
    void ResetAskedLaterFlag();
}

/// <summary>
/// Remembers whether the player has rated the game (with the account) or postponed it (on this machine).
/// </summary>
public sealed class RateUsStatusHolder(
    IServerVariablesHolder variables,
    PlayerPrefsBase prefs,
    IServerTimeProvider time,
    IRateUsEventsPusher events,
    RateUsAskLaterConfig config
) : IRateUsStatusProvider, IRateUsStatusSetter, IRateUsCheatedStatus, IInitializable
{
    const string SubmittedKey = "ruws";
    const string AskedLaterKey = "RATE_US_ASKED_LATER";
    const string TimeKey = "RATE_US_TIME_TO_ASK_AGAIN";

    /// <summary>
    /// A missing or unreadable variable counts as not submitted.
    /// </summary>
    public bool WasSubmitted => bool.TryParse(variables.GetVariable(SubmittedKey), out var isSubmitted) && isSubmitted;
    public bool WasRequested => RequestedFlag;
    /// <summary>
    /// Starts as false with each new holder. Others can only set it here and read it through
    /// WasRequested.
    /// </summary>
    public bool RequestedFlag { private get; set; }
    public bool AskedLater => prefs.GetBool(AskedLaterKey);
    /// <summary>
    /// Both sides are milliseconds of server time since the Unix epoch, so the machine's clock
    /// plays no part. The exact moment already counts as passed.
    /// </summary>
    public bool TimeBetweenShowPassed => time.CurrentServerTimeMs() >= prefs.GetLong(TimeKey);

    public void Initialize()
    {
        if (!WasSubmitted)
            AnnounceNextTime();
    }

    public void Set(int stars)
    {
        // Stored before the event, so that whatever reacts to the stars already sees the rating as
        // submitted.
        SetSubmissionFlag();
        events.PushStars(stars);
    }

    public void AskLater()
    {
        // With the default delay of 24 hours this is the current server time plus 86,400,000 ms.
        var next = After(config.DelayBeforeRetry);
        prefs.SetLong(TimeKey, next, saveNow: true);
        events.AskLater(DateOf(next), wasDeclined: true);
        SetAskedLaterFlag();
    }

    public void SetSubmissionFlag() => variables.SetVariable(SubmittedKey, bool.TrueString);

    public void ResetSubmissionFlag() => variables.SetVariable(SubmittedKey, bool.FalseString);

    public void SetRequestedFlag() => RequestedFlag = true;

    public void ResetRequestedFlag() => RequestedFlag = false;

    public void SetAskedLaterFlag() => prefs.SetBool(AskedLaterKey, true, saveNow: true);

    public void ResetAskedLaterFlag()
    {
        prefs.SetBool(AskedLaterKey, false, saveNow: true);
        // Zero stands for "no time set", which makes the next line choose a new first delay.
        prefs.SetLong(TimeKey, 0, saveNow: true);
        AnnounceNextTime();
    }

    static DateTime DateOf(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);

    long After(TimeAmount delay) => time.CurrentServerTimeMs() + (long)delay.ToTimeSpan().TotalMilliseconds;

    void AnnounceNextTime()
    {
        // Only a time of 0 is replaced, so starting the game again doesn't push the first request
        // further away.
        if (prefs.GetLong(TimeKey) == 0)
            prefs.SetLong(TimeKey, After(config.DelayWhenFirstTime), saveNow: true);
        // If the stored time has passed, the announced one is a short delay from now (5 seconds by
        // default). It isn't saved, so TimeBetweenShowPassed stays true.
        var next = TimeBetweenShowPassed ? After(config.DelayWhenNoTimeRemaining) : prefs.GetLong(TimeKey);
        // Without a refusal this only reports the time and leaves an open dialog alone.
        events.AskLater(DateOf(next), wasDeclined: false);
    }
}
