/*
 * Adds an amount of a currency, picked by name, to the player. GetCurrencies fills the drop-down
 * list and also the name-to-type map that Execute and Explain read, so it has to run before them.
 */
using Kestro.Localization;

namespace Pexa.Cheats.Commands;

[ExecutableCommand("User/Add Currency")]
public sealed class AddCurrencyCommand(IMediator mediator, ILocalizationProvider texts) : ConsoleCommand
{
    [Variable("Currency Type", Dropdown = nameof(GetCurrencies))]
    public string currencyType = "";

    [Variable("Count")]
    public long count;

    Dictionary<string, int> _currencyNameAndId = [];

    public string[] GetCurrencies()
    {
        _currencyNameAndId = mediator.Dispatch(new CurrencyQuery.GetAllCurrencyTypes()).ToDictionary(NameOf);
        return [.. _currencyNameAndId.Keys];
    }

    /// <summary>
    /// Throws KeyNotFoundException if the name is not in the map, as for the initial empty choice.
    /// </summary>
    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.AddCurrency(_currencyNameAndId[currencyType], count)).Subscribe();

    public override string? Explain(string choice) =>
        _currencyNameAndId.TryGetValue(choice, out var type) ? LabelModel.Alias(AliasOf(type)).Resolve(texts) : null;

    /// <summary>
    /// The type number keeps names distinct when aliases repeat or are missing, as ToDictionary
    /// throws on a duplicate key. Type 3 without settings becomes "_3".
    /// </summary>
    string NameOf(int type) => $"{AliasOf(type)}_{type}";

    string AliasOf(int type) => mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(type))?.Alias ?? "";
}
