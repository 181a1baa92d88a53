/*
 * Lets the player type a promo code in the shop and submit it with a button. The field filters
 * characters as they are typed, and the button, once subscribed to, takes the text, empties the
 * field and dispatches the code as a command. Only a failure of that command is handled here, by
 * queueing a message popup.
 */
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.PresentationModels;

public interface IShopPromoCodeModel : IShopElementBasePresentationModel
{
    InputTextPresentationModel InputText { get; }

    /// <summary>The button that submits the code. It works while this is subscribed to.</summary>
    IObservable<IButtonModel> UseButton { get; }
}

/// <summary>
/// The text field for a promo code. The reward of a valid code arrives as an order, which opens the reward window by
/// itself.
/// </summary>
public sealed class ShopPromoCodeModel(IMediator mediator, IDialogDataQueue dialogs)
    : HighlightableCardModel,
        IShopPromoCodeModel
{
    public const int MAX_PROMO_LENGTH = 16;
    public const string USE_PROMO = "use_promo";
    public const string CANT_USE_PROMOCODE_TITLE = "cant_use_promocode_title";
    public const string CANT_USE_PROMOCODE = "cant_use_promocode";

    readonly ButtonModel _use = new(UiKeyCommand.Confirm, USE_PROMO);

    public override PoolableComponentType Type => PoolableComponentType.ShopPromoCode;
    public ShopType ShopType => ShopType.FreeShop;
    /// <summary>
    /// Letters and digits pass unchanged and other characters become '\0': 'a' and '7' stay, '-'
    /// doesn't.
    /// </summary>
    public InputTextPresentationModel InputText { get; } =
        new(MAX_PROMO_LENGTH, inputValidate: (_, _, character) => char.IsLetterOrDigit(character) ? character : '\0');

    /// <summary>
    /// Each subscriber gets the same button and adds its own click handler, which goes away when
    /// the subscription is disposed. Keep one subscriber at a time, as each runs Use on a click.
    /// </summary>
    public IObservable<IButtonModel> UseButton =>
        Observable.Create<IButtonModel>(buttons =>
        {
            buttons.OnNext(_use);
            return _use.OnClick.Subscribe(_ => Use());
        });

    /// <summary>
    /// Losing the highlight also ends text input, so the field doesn't keep the focus when the
    /// player moves on.
    /// </summary>
    public override void SetHighlighted(bool highlighted)
    {
        if (!highlighted)
            StopTyping();
        base.SetHighlighted(highlighted);
    }

    void Use()
    {
        // Read before the field is cleared below, since the command needs the text.
        var code = InputText.CurrentValue.Value;
        if (code.Length == 0)
            return;
        InputText.ClearText();
        StopTyping();
        mediator.Dispatch(new ShopCommand.UsePromoCode(code)).Subscribe(_ => { }, _ => ShowRefusal());
    }

    void StopTyping()
    {
        InputText.DeselectInput();
        InputText.TriggerInputState(false);
    }

    void ShowRefusal()
    {
        var buttons = new PoolableButtonsPresentationModel(
            ButtonPresentationModel.Secondary(ButtonPresentationModel.BUTTON_OK)
        );
        dialogs.Enqueue(
            new MessagePopupData(
                LabelModel.Alias(CANT_USE_PROMOCODE_TITLE),
                LabelModel.Alias(CANT_USE_PROMOCODE),
                buttons,
                closeOnBackgroundClick: true,
                useButtonsAsBackgroundClick: false
            )
        );
    }
}
