namespace Pexa.Meta.Presenters.Common;

/// <summary>The parts of a view into which rewards fly.</summary>
public readonly record struct FlyTarget(
    CurrencyAnimator Animator,
    FlyAnimator FlyAnimator,
    RectTransform IconPoint,
    int MaxAnimatedElements
);

/// <summary>
/// Flies claimed rewards into an entry of the wallet and counts them there. The entry creates a new controller each
/// time it is filled.
/// </summary>
public abstract class FlyAnimationController<T>(
    T model,
    FlyTarget target,
    IPoolableControlsFactory factory,
    ICurrencyAnimationClaimModel claimModel
)
{
    const float FlyingScale = 0.75f;

    /// <summary>Group of the pictures that fly. No claim has it, so these pictures don't react to claims.</summary>
    const int NoGroup = int.MinValue;

    int _flights;
    Action? _afterFlights;

    protected T Model => model;

    /// <summary>Sum of the rewards that are on their way.</summary>
    protected long Flying { get; private set; }

    protected abstract string Icon { get; }

    /// <summary>
    /// Lets the counter run from one amount to another. During a flight it does nothing: the arrival will update the
    /// counter, and call <paramref name="onComplete"/> as well.
    /// </summary>
    public virtual void AnimateCount(
        long startValue,
        long finalValue,
        Label? text,
        Action? onComplete,
        CompositeDisposable disposable,
        float delay = 0
    )
    {
        if (_flights > 0)
        {
            _afterFlights = onComplete;
            return;
        }
        text?.Set(startValue);
        if (delay > 0)
            disposable.Add(Streams.After(delay).Subscribe(_ => Count(startValue, finalValue, onComplete)));
        else
            Count(startValue, finalValue, onComplete);
    }

    /// <summary>
    /// Flies a claimed reward into this entry, if it is of the entry's type. Then <paramref name="complete"/> is
    /// always called: on arrival, or at once if <paramref name="disposable"/> is disposed before that.
    /// </summary>
    /// <param name="position">World position at which the flight starts.</param>
    public void AnimateClaim(int type, long amount, Vector3 position, Action? complete, CompositeDisposable disposable)
    {
        if (!SameType(type))
            return;
        var item = factory.Create(new FlyableImageModel(NoGroup, Icon, claimModel), target.IconPoint.Object);
        var scale = item.Rect.Scale;
        item.Rect.Scale = new Vector3(FlyingScale);
        item.Rect.Position = position;

        _flights++;
        Flying += amount;
        var copies = (int)Math.Min(amount, target.MaxAnimatedElements);
        var flight = target.FlyAnimator.Animate(item.Rect, target.IconPoint, item.Rect.AnchoredPosition, copies);
        var end = Disposable.Create(() =>
        {
            _flights--;
            Flying -= amount;
            flight.Kill();
            item.Rect.Scale = scale;
            item.Release();
            complete?.Invoke();
        });
        disposable.Add(end);
        flight.OnComplete(() =>
        {
            var total = GetAmountWith(amount);
            Count(Math.Max(0, total - amount), total, _afterFlights);
            _afterFlights = null;
            disposable.Remove(end);
        });
    }

    protected abstract bool SameType(int type);

    /// <summary>Amount that the counter should show once the claimed reward has arrived.</summary>
    protected virtual long GetAmountWith(long claimed) => claimed;

    protected virtual void UpdateAmount(long value) { }

    void Count(long startValue, long finalValue, Action? onComplete)
    {
        if (startValue < finalValue)
            target.Animator.Add(int.CreateSaturating(startValue), int.CreateSaturating(finalValue));
        else
            target.Animator.Subtract(int.CreateSaturating(startValue), int.CreateSaturating(finalValue));
        UpdateAmount(finalValue);
        onComplete?.Invoke();
    }
}

public sealed class PlayerCurrencyAnimationController(
    IPlayerCurrencyModel model,
    FlyTarget target,
    IPoolableControlsFactory factory,
    ICurrencyAnimationClaimModel claimModel
) : FlyAnimationController<IPlayerCurrencyModel>(model, target, factory, claimModel)
{
    protected override string Icon => Model.Settings.Icon;

    protected override bool SameType(int type) => type == Model.CurrencyType;

    /// <summary>What the player has, without the rewards that are still on their way. The owned amount already includes
    /// them, since they were granted behind the reward window.</summary>
    public long Landed => Math.Max(0, Model.OwnedAmount - Flying);

    protected override long GetAmountWith(long claimed) => Math.Max(0, Model.OwnedAmount - Flying + claimed);

    protected override void UpdateAmount(long value) => Model.UpdateAmount(value);
}

public sealed class FlyableImageAnimationController(
    IFlyableImageModel model,
    FlyTarget target,
    IPoolableControlsFactory factory,
    ICurrencyAnimationClaimModel claimModel
) : FlyAnimationController<IFlyableImageModel>(model, target, factory, claimModel)
{
    protected override string Icon => Model.Icon;

    protected override bool SameType(int type) => type == Model.GroupType;
}
