using Engine.UI;

namespace Pexa.Meta.PresentationModels;

public enum CurrencyAnimationSourceType
{
    BeforeBattleRewardClaim,
    BeforeRewardWindowClaim,
    AfterBattleRewardClaim,
    AfterRewardWindowClaim,
}

/// <summary>Triggers the currency animations that were scheduled for a certain moment,
/// such as the closing of a reward window.</summary>
public interface IPendingCurrencyAnimation
{
    ICurrencyAnimationClaimModel AnimationModel { get; }
    IObservable<CurrencyAnimationSourceType> OnTrigger { get; }
    void Trigger(CurrencyAnimationSourceType sourceType);
    IObservable<(int Amount, RectTransform Source)> OnTriggerFandraPassPoints { get; }
    void TriggerFandraPassPoints(int amount, RectTransform source);
}

public sealed class PendingCurrencyAnimation(ICurrencyAnimationClaimModel animationModel) : IPendingCurrencyAnimation
{
    readonly ReactiveEvent<CurrencyAnimationSourceType> _onTrigger = new();
    readonly ReactiveEvent<(int, RectTransform)> _onFandraPassPoints = new();

    public ICurrencyAnimationClaimModel AnimationModel => animationModel;
    public IObservable<CurrencyAnimationSourceType> OnTrigger => _onTrigger;
    public IObservable<(int Amount, RectTransform Source)> OnTriggerFandraPassPoints => _onFandraPassPoints;

    public void Trigger(CurrencyAnimationSourceType sourceType) => _onTrigger.Raise(sourceType);

    public void TriggerFandraPassPoints(int amount, RectTransform source) =>
        _onFandraPassPoints.Raise((amount, source));
}

/// <summary>Collects amounts whose icons fly at a later moment, from a view that is attached to this handle.</summary>
public sealed class PendingCurrencyAnimationHandle(
    IPendingCurrencyAnimation pendingAnimation,
    CurrencyAnimationSourceType sourceType
)
{
    readonly List<(int Type, int Amount)> _scheduled = [];
    RectTransform? _source;

    public void Schedule(int type, int amount) => _scheduled.Add((type, amount));

    /// <summary>Sets the view that the icons fly from. From now on each trigger starts all scheduled amounts, one frame
    /// later. Disposing the result detaches the view, and keeps the schedule.</summary>
    public IDisposable Attach(RectTransform source)
    {
        if (_source != null)
            Log.Error("[PendingCurrencyAnimationHandle] Already attached");
        _source = source;
        var triggers = pendingAnimation.OnTrigger.Where(type => type == sourceType).DelayFrame().Subscribe(_ => Play());
        return new CompositeDisposable(triggers, Disposable.Create(() => _source = null));
    }

    void Play()
    {
        if (_source is not { } source)
            return;
        var claims = _scheduled.ToArray();
        _scheduled.Clear();
        foreach (var (type, amount) in claims)
            pendingAnimation.AnimationModel.Claim(type, amount, source);
    }
}

public static class PendingCurrencyAnimationExtensions
{
    /// <summary>Schedules all currencies of a loot. Amounts are cut to 32
    /// bits, which affects only the animation.</summary>
    public static void ScheduleLoot(this PendingCurrencyAnimationHandle handle, pexaDTO.Loot loot)
    {
        foreach (var currency in loot.Currencies)
            handle.Schedule(currency.Type, (int)currency.Amount);
    }
}

/// <summary>Keeps the amounts that a match has brought until the lobby animates them.</summary>
public interface IGlobalPendingCurrencyAnimations
{
    PendingCurrencyAnimationHandle AfterBattleHandle { get; }
}

public sealed class GlobalPendingCurrencyAnimations(IPendingCurrencyAnimation pendingAnimation)
    : IGlobalPendingCurrencyAnimations
{
    public PendingCurrencyAnimationHandle AfterBattleHandle { get; } =
        new(pendingAnimation, CurrencyAnimationSourceType.AfterBattleRewardClaim);
}
