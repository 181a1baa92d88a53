/*
 * Joins three sources into one wallet counter: the amount given at creation, the player's live
 * state, and the last animated amount from the preferences. PlayAnimation follows the live state,
 * while Animate looks at the model's own Amount. The view is expected to call AnimationComplete
 * after counting, which moves the starting point for the next count.
 */
using Engine.UI;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.PresentationModels;

/// <summary>A counter of the wallet. The amount that the player saw last is kept in the preferences, so that the
/// counter can count up from it when the wallet is next shown.</summary>
public sealed class PlayerCurrencyModel(
    int type,
    long amount,
    IReadOnlyStateContainer<Player> state,
    PlayerPrefsBase prefs,
    IMediator mediator,
    ICurrencyAnimationClaimModel claimModel
) : CurrencyModel(type, amount, mediator), IPlayerCurrencyModel
{
    readonly ReactiveEvent<Unit> _onClick = new();
    readonly ReactiveEvent<Unit> _onDisabledClick = new();
    /// <summary>
    /// Read once at creation and afterwards changed only by AnimationComplete, together with the
    /// stored preference.
    /// </summary>
    long _lastAnimated = prefs.GetLastCurrencyAnimationValue(type);

    public override PoolableComponentType Type => PoolableComponentType.PlayerCurrency;
    public bool Animate => NeedAnimation(Amount);
    public long OwnedAmount => state.State.GetCurrencyAmountByType(CurrencyType);
    public long GetLastAnimatedValue => prefs.GetLastCurrencyAnimationValue(CurrencyType);

    /// <summary>
    /// The start is read at each emission and stays put until AnimationComplete. With 100 seen
    /// last, a change to 150 gives (100, 150), and a further change to 180 before completion gives
    /// (100, 180).
    /// </summary>
    public IObservable<(long From, long To)> PlayAnimation =>
        state
            .Observe(player => player.GetCurrencyAmountByType(CurrencyType))
            .Where(NeedAnimation)
            .Select(now => (_lastAnimated, now));

    public IObservable<(int Type, int Amount, RectTransform Source, Action? Complete)> ClaimObservable =>
        claimModel.CurrencyClaimObservable;
    public IObservable<(int Type, int Amount, Vector3 Position, Action? Complete)> ClaimPositionObservable =>
        claimModel.CurrencyClaimPositionObservable;

    public IReadOnlyReactiveProperty<ILabelModel?>? LabelModel => null;
    public IReadOnlyReactiveProperty<string?>? ButtonState => null;
    public UiKeyCommand PromptButtonKey => UiKeyCommand.Empty;
    public bool ActiveState => true;
    public IObservable<bool> ActiveStateObservable => Observable.Return(true);
    public IObservable<Unit> OnClick => _onClick;
    public IObservable<Unit> OnDisabledClickAsObservable => _onDisabledClick;

    /// <summary>
    /// Any difference counts, so a drop from 100 to 40 is animated as well as a gain.
    /// </summary>
    public bool NeedAnimation(long value) => value != _lastAnimated;

    /// <summary>
    /// Takes the amount from the live state and not from Amount, which changes only through
    /// UpdateAmount.
    /// </summary>
    public void AnimationComplete()
    {
        _lastAnimated = state.State.GetCurrencyAmountByType(CurrencyType);
        prefs.SetLastCurrencyAnimationValue(CurrencyType, _lastAnimated);
    }

    public void Click() => _onClick.Raise();

    public void OnDisabledClick() => _onDisabledClick.Raise();

    public void SwitchState(string state) { }

    public void SetActiveState(bool state) => Log.Error("Unhandled method");
}
