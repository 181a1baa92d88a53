/*
 * Binds buttons that show what a click costs: one currency price or a real-money price, a whole
 * collection of prices, or a pooled view with one currency. The first two leave clicks, state and
 * prompt to ButtonControl. The pooled one has another base class, so it sets these up itself, with
 * Button.Follow for clicks and interactability.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// A button with a price, in a currency of the game or in real money. The model knows whether the player can pay.
/// </summary>
public sealed class ButtonWithPriceControl : ButtonControl
{
    public CurrencyControl Currency { get; set; } = null!;
    public PexaTextWrapper PriceText { get; set; } = null!;
    public PexaTextWrapper? OldPriceText { get; set; }
    public LabelControl? Discount { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Either cast may give null, and the parts that depend on it then get null. A model with
        // only an in-app price shows PriceText and passes null to Currency.
        var priced = Model as IButtonWithPrice;
        var inApp = Model as IButtonWithInAppPriceModel;
        Currency.SetBindingAndSetActive(priced?.Price.FirstOrDefault());
        Discount?.SetBindingAndSetActive(priced?.DiscountLabel);
        Show(PriceText, inApp?.Price);
        Show(OldPriceText, inApp?.OldPrice);
        base.OnModelUpdate(modelBindings);
        // The base class only binds the label to Title; this second subscription hides Title while
        // the label is null.
        if (Model.LabelModel != null)
            modelBindings.Add(Model.LabelModel.Subscribe(label => Title?.Object.Active = label != null));
        // If the model has a ButtonState too, both streams drive the same Switcher and the latest
        // value wins.
        if (Model is IButtonWithPriceState stated)
            modelBindings.Add(stated.VisualStateObservable.Subscribe(state => UpdateVisual(state.ToString())));
    }

    /// <summary>
    /// A null or empty price hides the label and also clears its text, since AsSpan on a null
    /// string gives an empty span.
    /// </summary>
    static void Show(PexaTextWrapper? label, string? price)
    {
        label?.Object.Active = !string.IsNullOrEmpty(price);
        label?.SetFixedString(price.AsSpan());
    }
}

/// <summary>A button whose price is in several currencies.</summary>
public sealed class ButtonWithPriceCollectionControl : ButtonControl
{
    public CommonCollectionControl Collection { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        // The model must implement IButtonWithPrice, or the cast throws.
        Collection.SetBinding(new CommonCollectionModel(((IButtonWithPrice)Model).Price));
    }
}

public sealed class PoolablePriceButtonControl : PoolableBaseControl<IPoolableButtonWithPricePresentationModel>
{
    public CurrencyControl Currency { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public StateSwitcher? Switcher { get; set; }
    public LabelControl? Title { get; set; }
    public PromptButton? Prompt { get; set; }

    protected override void OnModelUpdate(
        IPoolableButtonWithPricePresentationModel model,
        CompositeDisposable modelBindings
    )
    {
        Button.Follow(model, modelBindings);
        if (model.LabelModel != null && Title != null)
            modelBindings.Add(model.LabelModel.Subscribe(Title.SetBindingAndSetActive));
        if (model.ButtonState != null && Switcher != null)
            modelBindings.Add(model.ButtonState.Subscribe(state => Switcher.SwitchState(state ?? "")));
        Prompt?.SetAliasAndRegisterButton(model.PromptButtonKey);
        // Only the first price is shown; further ones are ignored.
        Currency.SetBindingAndSetActive(model.Price.FirstOrDefault());
    }
}
