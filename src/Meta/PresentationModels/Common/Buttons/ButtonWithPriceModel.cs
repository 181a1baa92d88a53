/*
 * Adds prices in the game's currencies to the price button, and a wallet check between the press
 * and OnClick. Click decides whether the press goes through, and InvokeClickAction then raises the
 * event without another check. One subclass asks a callback before the check, and the other adds
 * the enabled flag, position and disposal that a dialog's row needs.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>A button with a price in the game's currencies. With the wallet check, it clicks only if the player can
/// pay. Otherwise a popup offers the missing currency, and once that is bought, the press is repeated.</summary>
public class ButtonWithPriceModel : BaseButtonWithPriceModel, IButtonWithPrice
{
    readonly IReadOnlyStateContainer<Player> _container;
    readonly IMetaNavigator _metaNavigator;
    /// <summary>
    /// The raw entries are kept for the wallet check, while Price holds the models to display.
    /// </summary>
    readonly pexaDTO.Currency[] _price;
    readonly bool _checkWalletOnBuy;
    readonly int? _discountPercent;

    public ButtonWithPriceModel(
        IEnumerable<pexaDTO.Currency> price,
        UiKeyCommand promptButtonKey,
        IMediator mediator,
        IReadOnlyStateContainer<Player> container,
        IMetaNavigator metaNavigator,
        ILabelModel? labelModel = null,
        PriceVisualState visualState = PriceVisualState.Price,
        bool activeState = true,
        bool checkWalletOnBuy = true,
        int? discountPercent = null
    )
        : base(labelModel, promptButtonKey, visualState, activeState)
    {
        _container = container;
        _metaNavigator = metaNavigator;
        // The copy means that the sequence is enumerated only once, and that the check and the
        // displayed models have the same entries.
        _price = [.. price];
        _checkWalletOnBuy = checkWalletOnBuy;
        _discountPercent = discountPercent;
        Price = [.. _price.Select(entry => new CurrencyModel(entry.Type, entry.Amount, mediator))];
    }

    /// <summary>
    /// For a price in one currency; such a button has no discount label.
    /// </summary>
    public ButtonWithPriceModel(
        pexaDTO.Currency price,
        UiKeyCommand promptButtonKey,
        IMediator mediator,
        IReadOnlyStateContainer<Player> container,
        IMetaNavigator metaNavigator,
        ILabelModel? labelModel = null,
        PriceVisualState visualState = PriceVisualState.Price,
        bool activeState = true,
        bool checkWalletOnBuy = true
    )
        : this(
            [price],
            promptButtonKey,
            mediator,
            container,
            metaNavigator,
            labelModel,
            visualState,
            activeState,
            checkWalletOnBuy,
            null
        ) { }

    public IReadOnlyList<ICurrencyModel> Price { get; }
    /// <summary>
    /// A discount of 20 gives the text "-20%". It is finished text and not an alias, so it must not
    /// be looked up as one. Every read creates a new label.
    /// </summary>
    public ILabelModel? DiscountLabel =>
        _discountPercent is { } percent
            ? new LabelModel(FormattableString.Invariant($"-{percent}%"), isAlias: false)
            : null;
    public virtual ButtonType ButtonType => ButtonType.Primary;

    public override void Click()
    {
        // The popup is for the first entry that the player can't pay. Its callback is Click
        // itself, so the repeated press checks the whole price again: if two currencies are short,
        // the second popup follows the first, and only then does the button click. As Click is
        // virtual, the repeat also runs a subclass's override.
        if (_checkWalletOnBuy && Array.Find(_price, IsTooMuch) is { } entry)
            _metaNavigator.CallAdditionalPurchasePopup(entry, Click);
        else
            InvokeClickAction();
    }

    /// <summary>
    /// An entry of zero or less counts as payable without asking the wallet, so a price of 0 clicks
    /// at once. So does an empty price, which has no entries to test.
    /// </summary>
    bool IsTooMuch(pexaDTO.Currency entry) => entry.Amount > 0 && !_container.IsEnoughCurrency(entry);
}

/// <param name="needsWalletCheck">Called at each press. If it returns false, the
/// button clicks without checking the wallet.</param>
public sealed class ButtonWithPriceCustomizationUpgrade(
    Func<bool> needsWalletCheck,
    IEnumerable<pexaDTO.Currency> price,
    IMediator mediator,
    IReadOnlyStateContainer<Player> container,
    IMetaNavigator metaNavigator,
    ILabelModel? label,
    UiKeyCommand promptButtonKey,
    PriceVisualState visualState = PriceVisualState.Price,
    bool activeState = true,
    bool checkWalletOnBuy = true
)
    : ButtonWithPriceModel(
        price,
        promptButtonKey,
        mediator,
        container,
        metaNavigator,
        label,
        visualState,
        activeState,
        checkWalletOnBuy
    )
{
    /// <summary>
    /// The callback is asked again when the press is repeated after a popup, so its answer may
    /// differ by then. If it returns true, checkWalletOnBuy still decides whether the base class
    /// looks at the wallet.
    /// </summary>
    public override void Click()
    {
        if (needsWalletCheck())
            base.Click();
        else
            InvokeClickAction();
    }
}

/// <summary>A price button for the row of a dialog. It is disabled until <see cref="SetEnabled"/> is called.</summary>
public sealed class PoolableButtonWithPricePresentationModel(
    IEnumerable<pexaDTO.Currency> price,
    UiKeyCommand promptButtonKey,
    IMediator mediator,
    IReadOnlyStateContainer<Player> container,
    IMetaNavigator metaNavigator,
    ILabelModel? labelModel = null,
    PriceVisualState visualState = PriceVisualState.Price,
    bool activeState = true,
    bool checkWalletOnBuy = true
)
    : ButtonWithPriceModel(
        price,
        promptButtonKey,
        mediator,
        container,
        metaNavigator,
        labelModel,
        visualState,
        activeState,
        checkWalletOnBuy
    ),
        IPoolableButtonWithPricePresentationModel,
        ICompleteButtonPresentationModel
{
    /// <summary>
    /// Starts as false and is separate from ActiveState: SetEnabled changes neither that property
    /// nor its observable.
    /// </summary>
    readonly ReactiveProperty<bool> _isEnabled = new();

    public PoolableComponentType Type => PoolableComponentType.PoolablePriceButton;
    public IReadOnlyReactiveProperty<bool> IsEnabled => _isEnabled;
    /// <summary>
    /// Right is the position until the row calls SetPosition. No event reports a change, so the row
    /// should set it before the position is read.
    /// </summary>
    public ButtonPosition ButtonPosition { get; private set; } = ButtonPosition.Right;

    public void SetEnabled(bool isEnabled) => _isEnabled.Value = isEnabled;

    public void SetPosition(ButtonPosition position) => ButtonPosition = position;

    /// <summary>
    /// Releases only the property that this class adds.
    /// </summary>
    public void Dispose() => _isEnabled.Dispose();
}
