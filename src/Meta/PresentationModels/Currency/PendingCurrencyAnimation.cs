using Engine.UI;

namespace Pexa.Meta.PresentationModels;

public enum CurrencyAnimationSourceType
{
    BeforeBattleRewardClaim,
    BeforeRewardWindowClaim,
    AfterBattleRewardClaim,
    AfterRewardWindowClaim,
}

/// <summary>Says when the flights that were scheduled for a moment are to start.</summary>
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

/// <summary>Amounts that wait for their moment and for a view to fly from.</summary>
public sealed class PendingCurrencyAnimationHandle(
    IPendingCurrencyAnimation pendingAnimation,
    CurrencyAnimationSourceType sourceType
)
{
    readonly List<(int Type, int Amount)> _scheduled = [];
    RectTransform? _target;

    public void Schedule(int type, int amount) => _scheduled.Add((type, amount));

    /// <summary>From now on each trigger starts, a frame later, all that is scheduled. Letting go keeps the schedule.</summary>
    public IDisposable Attach(RectTransform target)
    {
        if (_target != null)
            Log.Error("[PendingCurrencyAnimationHandle] Already attached");
        _target = target;
        var triggers = pendingAnimation.OnTrigger.Where(type => type == sourceType).DelayFrame().Subscribe(_ => Play());
        return new CompositeDisposable(triggers, Disposable.Create(() => _target = null));
    }

    void Play()
    {
        if (_target is not { } target)
            return;
        var claims = _scheduled.ToArray();
        _scheduled.Clear();
        foreach (var (type, amount) in claims)
            pendingAnimation.AnimationModel.Claim(type, amount, target);
    }
}

public static class PendingCurrencyAnimationExtensions
{
    /// <summary>Amounts are cut to 32 bits, which only the flight sees.</summary>
    public static void ScheduleLoot(this PendingCurrencyAnimationHandle handle, pexaDTO.Loot loot)
    {
        foreach (var currency in loot.Currencies)
            handle.Schedule(currency.Type, (int)currency.Amount);
    }
}

/// <summary>Outlives the match, so that its loot can fly in the lobby.</summary>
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
