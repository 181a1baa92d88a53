/*
 * Gives price buttons a visual state on top of ButtonModel. The name of the PriceVisualState is
 * also the string in ButtonState, so renaming a member of the enum changes what views receive
 * there.
 */
namespace Pexa.Meta.PresentationModels;

public enum PriceVisualState
{
    Purchased,
    PriceWithSale,
    Price,
    CurrencyInGame,
    Free,
    CurrencyReal,
}

public interface IButtonWithPriceState : IButtonModel
{
    IObservable<PriceVisualState> VisualStateObservable { get; }
    void SetVisualState(PriceVisualState state);
}

public class BaseButtonWithPriceModel : ButtonModel, IButtonWithPriceState
{
    readonly ReactiveEvent<PriceVisualState> _onVisualState = new();

    /// <summary>
    /// Sets ActiveState directly, so no event is raised during construction. The first visual state
    /// reaches ButtonState only, not VisualStateObservable.
    /// </summary>
    public BaseButtonWithPriceModel(
        ILabelModel? labelModel,
        UiKeyCommand promptButtonKey,
        PriceVisualState visualState,
        bool activeState
    )
        : base(labelModel, promptButtonKey, visualState.ToString()) => ActiveState = activeState;

    public IObservable<PriceVisualState> VisualStateObservable => _onVisualState;

    public void SetVisualState(PriceVisualState state)
    {
        // The event comes before the change of ButtonState, so a subscriber should use the emitted
        // value.
        _onVisualState.Raise(state);
        SwitchState(state.ToString());
    }
}

/// <summary>A button with a price in real money, in the form that the store gives.</summary>
public interface IButtonWithInAppPriceModel : IButtonWithPriceState
{
    string Price { get; }
    string? OldPrice { get; }
}

/// <summary>
/// Has no label; the price texts are shown as given, and a null old price means there is none.
/// </summary>
public sealed class ButtonWithInAppPriceModel(
    UiKeyCommand promptButtonKey,
    string realPrice,
    string? oldPrice,
    bool activeState,
    PriceVisualState visualState
) : BaseButtonWithPriceModel(null, promptButtonKey, visualState, activeState), IButtonWithInAppPriceModel
{
    public string Price => realPrice;
    public string? OldPrice => oldPrice;
}
