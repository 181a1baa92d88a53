/*
 * Describes the dialog that offers a missing amount of one currency for another, and the factory
 * that creates it. The factory holds the shared services, so a caller passes only what differs
 * between dialogs. The purchase runs through the inherited Buy, which invokes the callback only if
 * the player can afford the price.
 */
using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The dialog that sells the missing amount of a currency for another currency. It is queued in front of the dialog
/// whose price the player couldn't pay.
/// </summary>
public sealed class AdditionalCurrencyDialogData(
    int type,
    int amount,
    IEnumerable<pexaDTO.Currency> price,
    Action? buy,
    IMediator mediator,
    IMetaNavigator metaNavigator,
    IReadOnlyStateContainer<Player> state,
    string descriptionAlias
) : CurrencyDialogData(price, buy, mediator, metaNavigator, state, DialogsQueuePriority.Input)
{
    public override DialogType DialogType => DialogType.AdditionalCurrencyInGame;
    public LabelModel NeededAmount => LabelModel.Alias(descriptionAlias, amount.ToString(CultureInfo.InvariantCulture));
    /// <summary>
    /// Creates a new model on each read, also when LogData needs just its alias.
    /// </summary>
    public CurrencyModel Missing => new(type, amount, Mediator, "+");

    /// <summary>
    /// For 50 of a currency with the alias gold, lt holds c, which holds gold with the value 50.
    /// </summary>
    public JObject LogData =>
        new()
        {
            ["type"] = "popup",
            ["lt"] = new JObject { ["c"] = new JObject { [Missing.Settings.Alias] = amount } },
        };
}

public sealed class AdditionalCurrencyDialogFactory(
    IMediator mediator,
    IMetaNavigator navigator,
    IReadOnlyStateContainer<Player> state
) : IAdditionalCurrencyDialogFactory
{
    public DialogData Create(
        int currencyType,
        int count,
        IEnumerable<pexaDTO.Currency> price,
        Action onBuy,
        string descriptionAlias
    ) =>
        new AdditionalCurrencyDialogData(
            currencyType,
            count,
            price,
            onBuy,
            mediator,
            navigator,
            state,
            descriptionAlias
        );
}
