/*
 * Fills the cell in which the player types a promo code and redeems it. The highlight on the model
 * drives both the plate and a virtual key that starts typing, so the key works only while the cell
 * is highlighted. While the input is selected, pointer events are ignored.
 */
namespace Pexa.Meta.Presenters.Shop;

public sealed class ShopPromoCodeControl : PoolableBaseControl<IShopPromoCodeModel>
{
    static readonly BottomPanelHintInfo EnterPromoHint = new("enter_promo", ShowBottomPanelHintType.OnlyGamepad);

    IVirtualPromptButtonFactory _virtualPromptButtonFactory = null!;

    public OfferPlate Plate { get; set; } = null!;
    public InputTextControl Code { get; set; } = null!;
    public ButtonControl Use { get; set; } = null!;

    public void SetDependencies(IVirtualPromptButtonFactory virtualPromptButtonFactory) =>
        _virtualPromptButtonFactory = virtualPromptButtonFactory;

    protected override void OnModelUpdate(IShopPromoCodeModel model, CompositeDisposable modelBindings)
    {
        var input = model.InputText;
        Plate.Paint(null);
        Code.SetBinding(input);
        modelBindings.Add(model.UseButton.Subscribe(Use.SetBindingAndSetActive));
        // Submitting the text clicks the button, so both ways of redeeming a code run the same
        // handler.
        modelBindings.Add(Code.InputField.Submitted.Subscribe(_ => Use.Button.Click()));
        modelBindings.Add(model.IsHighlighted.Subscribe(Plate.SetHighlight));

        // Switch drops the previous inner stream on each change. Losing the highlight therefore
        // ends the subscription to the key, and Empty puts nothing in its place.
        var presses = model
            .IsHighlighted.Select(isHighlighted => isHighlighted ? TypingKeyPresses() : Observable.Empty<Unit>())
            .Switch();
        modelBindings.Add(presses.Subscribe(_ => input.TriggerInputState(true)));

        // The plate stays highlighted while the player types, wherever the pointer is.
        var isTyping = input.OnSelectInputValue;
        // FollowPointer isn't used here because it has no such filter. The value of isTyping is
        // read at each event, not when the subscription is made.
        modelBindings.Add(
            Plate.HoverDetector.OnHoverEnter.Where(_ => !isTyping.Value).Subscribe(_ => model.SetHighlighted(true))
        );
        modelBindings.Add(
            Plate.HoverDetector.OnHoverExit.Where(_ => !isTyping.Value).Subscribe(_ => model.SetHighlighted(false))
        );
    }

    IObservable<Unit> TypingKeyPresses() =>
        _virtualPromptButtonFactory
            .Create(UiKeyCommand.OptionalButton1, repeatOnHold: false, Object, EnterPromoHint, ClickSoundType.Common)
            .OnClick()
            .AsSignal();
}
