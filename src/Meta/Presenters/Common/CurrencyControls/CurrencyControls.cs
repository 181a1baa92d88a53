/*
 * Shows currencies and plays the arrival of claimed rewards. CurrencyControl only fills the text
 * and icon; PlayerCurrencyControl adds counting and flights, while FlyableControl receives flights
 * without being a wallet entry. The latter two need SetDependency before a model is bound, and
 * build a new animation controller on each model update. Their subscriptions and flights belong to
 * modelBindings, so disposing it also ends the flights under way.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows an amount of a currency and its icon.</summary>
public class CurrencyControl : PoolableBaseControl<ICurrencyModel>
{
    public PexaTextWrapper? Amount { get; set; }
    public ExtendedImage Icon { get; set; } = null!;

    protected override void OnModelUpdate(ICurrencyModel model, CompositeDisposable modelBindings)
    {
        // A model with an in-app price is refused before the text or icon changes.
        if (model.InAppPrice)
            throw new InvalidOperationException("No real price in CBT");
        Amount?.Text = model.Text;
        Icon.LoadSpriteByPathAndActive(model.Settings.Icon);
    }
}

/// <summary>
/// An entry of the wallet. It counts from the amount that the player saw last to the amount that they have.
/// </summary>
public sealed class PlayerCurrencyControl : CurrencyControl
{
    IPoolableControlsFactory _poolableControlsFactory = null!;
    ICurrencyAnimationClaimModel _animationClaimModel = null!;

    public CurrencyAnimator CurrencyAnimator { get; set; } = null!;
    public FlyAnimator FlyAnimator { get; set; } = null!;
    /// <summary>
    /// Limits the pictures in one flight, not the amount counted: a claim of 3 flies 3 pictures, a
    /// claim of 500 flies 10.
    /// </summary>
    public int MaxAnimatedElements { get; set; } = 10;

    public void SetDependency(IPoolableControlsFactory factory, ICurrencyAnimationClaimModel animationClaimModel)
    {
        _poolableControlsFactory = factory;
        _animationClaimModel = animationClaimModel;
    }

    protected override void OnModelUpdate(ICurrencyModel model, CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(model, modelBindings);
        // This view accepts only wallet models; any other currency model fails at this cast.
        var wallet = (IPlayerCurrencyModel)model;
        var target = new FlyTarget(CurrencyAnimator, FlyAnimator, Icon.Rect, MaxAnimatedElements);
        var flights = new PlayerCurrencyAnimationController(
            wallet,
            Amount,
            target,
            _poolableControlsFactory,
            _animationClaimModel
        );
        modelBindings.Add(wallet.PlayAnimation.Subscribe(change => Count(change.From, change.To)));
        // The base call has already written the model's text, and the count sets it back to the
        // last seen amount. It starts before the claims are subscribed, because a flight would
        // hold it back.
        if (wallet.Animate)
            Count(wallet.GetLastAnimatedValue, model.Amount);
        modelBindings.Add(
            wallet.ClaimObservable.Subscribe(claim =>
                Fly(claim.Type, claim.Amount, claim.Source.Position, claim.Complete)
            )
        );
        modelBindings.Add(
            wallet.ClaimPositionObservable.Subscribe(claim =>
                Fly(claim.Type, claim.Amount, claim.Position, claim.Complete)
            )
        );

        void Fly(int type, int amount, Vector3 position, Action? complete)
        {
            flights.AnimateClaim(type, amount, position, complete, modelBindings);
            // AnimateClaim ignores claims of other currencies by itself. This check keeps such a
            // claim from stopping the count of this entry.
            if (type != wallet.CurrencyType)
                return;

            // A count that is under way would show the reward before it has arrived, and the arrival once more.
            CurrencyAnimator.Stop();
            // With the counter stopped, the next arrival starts from the amount left in the text,
            // not from the value the count was heading for.
            CurrencyAnimator.Counter?.Stop();
        }

        // During a flight the controller drops the count and keeps only AnimationComplete, which
        // it calls on arrival.
        void Count(long from, long to) =>
            flights.AnimateCount(from, to, Amount, wallet.AnimationComplete, modelBindings);
    }
}

/// <summary>A picture into which the rewards of its group fly.</summary>
public sealed class FlyableControl : PoolableBaseControl<FlyableImageModel>
{
    IPoolableControlsFactory _poolableControlsFactory = null!;
    ICurrencyAnimationClaimModel _animationClaimModel = null!;

    public ExtendedImage? Icon { get; set; }
    public CurrencyAnimator CurrencyAnimator { get; set; } = null!;
    public FlyAnimator FlyAnimator { get; set; } = null!;
    /// <summary>
    /// Where the rewards land. It is separate from Icon, which may be missing.
    /// </summary>
    public RectTransform IconPoint { get; set; } = null!;
    public int MaxAnimatedElements { get; set; } = 10;

    public void SetDependency(IPoolableControlsFactory factory, ICurrencyAnimationClaimModel animationClaimModel)
    {
        _poolableControlsFactory = factory;
        _animationClaimModel = animationClaimModel;
    }

    protected override void OnModelUpdate(FlyableImageModel model, CompositeDisposable modelBindings)
    {
        Icon?.LoadSpriteByPathAndActive(model.Icon);
        var target = new FlyTarget(CurrencyAnimator, FlyAnimator, IconPoint, MaxAnimatedElements);
        // Reacts only to claims whose type equals the model's GroupType.
        var flights = new FlyableImageAnimationController(
            model,
            target,
            _poolableControlsFactory,
            _animationClaimModel
        );
        modelBindings.Add(
            model.ClaimObservable.Subscribe(claim =>
                flights.AnimateClaim(claim.Type, claim.Amount, claim.Source.Position, claim.Complete, modelBindings)
            )
        );
    }
}
