/*
 * Carries out what follows a rating. The selector picks one of four outcomes by two questions:
 * whether a reward is promised and whether there are enough stars. Consume then subscribes to the
 * outcome's chain of popups, whose steps open the store, the support's FAQ or the reward. When the
 * last popup is answered, the requested flag is cleared, so that the status no longer reports an
 * open request.
 */
using Pexa.Meta.Models.FreeOffer;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.PresentationModels;

/// <summary>The services that the outcomes of a rating need.</summary>
public sealed record RateUsServices(
    RateUsPopups Popups,
    IRateUsStatusSetter Status,
    IRateUs Store,
    IUserSupport Support,
    IMediator Mediator,
    IMetaNavigator Navigator
);

/// <summary>
/// What happens after the player has rated the game. Only a good rating leads to the store; the reward, if there is
/// one, is given for any rating.
/// </summary>
public abstract class RateUsOutcome(RateUsServices services) : IDisposable
{
    /// <summary>
    /// Holds the current run. Disposing it, or assigning another, ends that run and closes its
    /// popup.
    /// </summary>
    readonly SerialDisposable _run = new();

    RateUsPopups Popups => services.Popups;

    /// <summary>Runs the outcome. Popups of an earlier run are closed.</summary>
    public void Consume()
    {
        // Ends the old run before Run is called. A single assignment would dispose the old run
        // only after the new popup had already been enqueued.
        _run.Disposable = null;
        // The flag is cleared by an answer only; a run that is cut short by disposal doesn't reach
        // this callback.
        _run.Disposable = Run().Subscribe(_ => services.Status.RequestedFlag = false);
    }

    public void Dispose() => _run.Dispose();

    /// <summary>Shows the popups of this outcome. The stream fires when the last one is answered.</summary>
    protected abstract IObservable<Unit> Run();

    void ShowRateUs() => services.Store.ShowRateUs();

    /// <summary>
    /// Passes the answer on either way, so the next popup follows even if the player declines to
    /// contact the support.
    /// </summary>
    IObservable<bool> AskForFeedback() =>
        Popups
            .LeaveFeedback()
            .Do(isAccepted =>
            {
                if (isAccepted)
                    services.Support.ShowFaq();
            });

    IObservable<Unit> OfferReward() => Popups.BonusReward().Do(_ => ClaimReward());

    void ClaimReward()
    {
        // The reward is given before the reward screen is opened.
        services.Mediator.Dispatch(new FreeOfferCommand.GiveFreeReward(FreeOfferConstants.RATE_US));
        services.Navigator.OpenReward();
    }

    public sealed class Regular(RateUsServices services) : RateUsOutcome(services)
    {
        /// <summary>
        /// The store opens only once the thanks have been answered.
        /// </summary>
        protected override IObservable<Unit> Run() => Popups.ThanksForRating().Do(_ => ShowRateUs());
    }

    public sealed class RegularAndLeaveFeedback(RateUsServices services) : RateUsOutcome(services)
    {
        protected override IObservable<Unit> Run() => AskForFeedback().SelectMany(_ => Popups.ThanksForRating());
    }

    /// <summary>
    /// Here the store opens at the start of the run, while the bonus popup waits for its answer.
    /// The reward depends on that answer alone, not on what happens in the store.
    /// </summary>
    public sealed class WithReward(RateUsServices services) : RateUsOutcome(services)
    {
        protected override IObservable<Unit> Run()
        {
            ShowRateUs();
            return OfferReward();
        }
    }

    public sealed class WithRewardAndLeaveFeedback(RateUsServices services) : RateUsOutcome(services)
    {
        protected override IObservable<Unit> Run() => AskForFeedback().SelectMany(_ => OfferReward());
    }

    public sealed class Selector(
        IRateUsTypeProvider typeProvider,
        IRateUsConditionProvider condition,
        Regular regular,
        RegularAndLeaveFeedback regularAndFeedback,
        WithReward withReward,
        WithRewardAndLeaveFeedback withRewardAndFeedback
    )
    {
        /// <summary>
        /// The first branch of Match is the one with a reward. The type is read at the time of the
        /// choice, so an override made meanwhile counts.
        /// </summary>
        public RateUsOutcome ChoiceBy(int stars) =>
            typeProvider.Model.Match(
                () => condition.MatchStars<RateUsOutcome>(stars, () => withReward, () => withRewardAndFeedback),
                () => condition.MatchStars<RateUsOutcome>(stars, () => regular, () => regularAndFeedback)
            );
    }
}

public interface IRateUsConditionProvider
{
    T MatchStars<T>(int stars, Func<T> whenSufficient, Func<T> whenNotSufficient);
}

public sealed class RateUsConditionProvider(IMediator mediator) : IRateUsConditionProvider
{
    /// <summary>
    /// The threshold is inclusive: if it is 4, four stars are sufficient and three are not. Only
    /// the chosen function is called.
    /// </summary>
    public T MatchStars<T>(int stars, Func<T> whenSufficient, Func<T> whenNotSufficient) =>
        stars >= mediator.Dispatch(new RateUsQuery.GetStarsAmountToRedirect()) ? whenSufficient() : whenNotSufficient();
}
