namespace Pexa.Meta.PresentationModels;

/// <summary>A dialog with a price that is paid in the game's currencies.</summary>
public abstract class CurrencyDialogData(
    IEnumerable<pexaDTO.Currency> price,
    Action? buy,
    IMediator mediator,
    IMetaNavigator metaNavigator,
    IReadOnlyStateContainer<Player> state,
    DialogsQueuePriority priority = DialogsQueuePriority.Default
) : DialogData(priority, backgroundClose: true)
{
    public IMediator Mediator { get; set; } = mediator;
    public IEnumerable<pexaDTO.Currency> Price { get; set; } = price;

    /// <summary>Creates a new button on each read, so a view should read it only once.</summary>
    public ButtonWithPriceModel ButtonWithPriceModel =>
        new(Price, UiKeyCommand.Continue, Mediator, state, metaNavigator);

    /// <summary>Buys, if the player can afford the price.</summary>
    public void Buy()
    {
        if (state.State.IsEnoughCurrency(Price))
            buy?.Invoke();
    }
}
