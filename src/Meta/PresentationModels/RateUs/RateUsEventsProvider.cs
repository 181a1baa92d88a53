namespace Pexa.Meta.PresentationModels;

/// <summary>The reason why the player is asked to rate the game.</summary>
public interface IRateUsTrigger
{
    IRateUsTypeProvider TypeProvider { get; }
}

public sealed record RateUsGameplayConditionTrigger(IRateUsTypeProvider TypeProvider) : IRateUsTrigger;

public sealed record RateUsManualTrigger(IRateUsTypeProvider TypeProvider) : IRateUsTrigger;

public sealed record RateUsTimedTrigger(IRateUsTypeProvider TypeProvider) : IRateUsTrigger;

public interface IRateUsEventsProvider
{
    IObservable<IRateUsTrigger> Requested { get; }
    IObservable<RateUsOutcome> Submitted { get; }
    IObservable<Unit> Declined { get; }
}

public interface IRateUsEventsPusher
{
    void PushStars(int stars);

    /// <summary>
    /// Reports that the request is postponed. It schedules nothing: the player is asked when they first return to the
    /// menus after that time.
    /// </summary>
    void AskLater(DateTime whenToAskAgain, bool wasDeclined);

    void RequestShowPopup();
}

public interface IRateUsCheatedRequest
{
    void PushManualEvent();
}

/// <param name="selector">Lazy, because its outcomes need the status holder, which needs this class.</param>
public sealed class RateUsEventsProvider(IRateUsTypeProvider typeProvider, Lazy<RateUsOutcome.Selector> selector)
    : IRateUsEventsProvider,
        IRateUsEventsPusher,
        IRateUsCheatedRequest
{
    readonly ReactiveEvent<IRateUsTrigger> _requested = new();
    readonly ReactiveEvent<RateUsOutcome> _submitted = new();
    readonly ReactiveEvent<Unit> _declined = new();

    public IObservable<IRateUsTrigger> Requested => _requested;
    public IObservable<RateUsOutcome> Submitted => _submitted;
    public IObservable<Unit> Declined => _declined;

    public void PushStars(int stars) => _submitted.Raise(selector.Value.ChoiceBy(stars));

    public void AskLater(DateTime whenToAskAgain, bool wasDeclined)
    {
        if (wasDeclined)
            _declined.Raise();
        Log.Info($"[RateUs]: Ask Later: Scheduled at {whenToAskAgain}");
    }

    public void RequestShowPopup() => _requested.Raise(new RateUsGameplayConditionTrigger(typeProvider));

    public void PushManualEvent() => _requested.Raise(new RateUsManualTrigger(typeProvider));
}
