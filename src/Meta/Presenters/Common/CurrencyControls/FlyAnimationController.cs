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
    protected CurrencyAnimator Animator => target.Animator;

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
            var (from, to) = CountOnArrival(amount);
            Count(from, to, _afterFlights, isReward: true);
            _afterFlights = null;
            disposable.Remove(end);
        });
    }

    protected abstract bool SameType(int type);

    /// <summary>The amounts between which the counter runs when a claimed reward arrives.</summary>
    protected virtual (long From, long To) CountOnArrival(long claimed) => (0, claimed);

    protected virtual void UpdateAmount(long value) { }

    void Count(long startValue, long finalValue, Action? onComplete, bool isReward = false)
    {
        if (startValue < finalValue || isReward && startValue == finalValue)
            Animator.Add(int.CreateSaturating(startValue), int.CreateSaturating(finalValue));
        else
            Animator.Subtract(int.CreateSaturating(startValue), int.CreateSaturating(finalValue));
        UpdateAmount(finalValue);
        onComplete?.Invoke();
    }
}

public sealed class PlayerCurrencyAnimationController(
    IPlayerCurrencyModel model,
    Label? text,
    FlyTarget target,
    IPoolableControlsFactory factory,
    ICurrencyAnimationClaimModel claimModel
) : FlyAnimationController<IPlayerCurrencyModel>(model, target, factory, claimModel)
{
    protected override string Icon => Model.Settings.Icon;

    protected override bool SameType(int type) => type == Model.CurrencyType;

    /// <summary>What the counter shows, or is counting to.</summary>
    long Shown =>
        Animator.Counter is { IsPlaying: true } counter ? counter.CurrentFinalValue
        : text == null ? Model.Amount
        : long.Parse(text.Text, CultureInfo.InvariantCulture);

    /// <summary>The owned amount already includes the rewards that are still on their way, since they were granted
    /// behind the reward window. If the counter has shown them there, it doesn't fall back.</summary>
    protected override (long From, long To) CountOnArrival(long claimed)
    {
        var landed = Math.Max(0, Model.OwnedAmount - Flying + claimed);
        var shown = Shown;
        return (shown, Math.Clamp(shown, landed, Model.OwnedAmount));
    }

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
