namespace Pexa.Meta.PresentationModels;

/// <summary>A dialog that spends from the wallet.</summary>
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

    /// <summary>A new button on every read, so a view reads it once.</summary>
    public ButtonWithPriceModel ButtonWithPriceModel =>
        new(Price, UiKeyCommand.Continue, Mediator, state, metaNavigator);

    /// <summary>Does nothing unless the wallet covers the price.</summary>
    public void Buy()
    {
        if (state.State.IsEnoughCurrency(Price))
            buy?.Invoke();
    }
}
