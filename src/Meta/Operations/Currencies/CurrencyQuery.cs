/*
 * Asks the rule scripts about currencies: which types are active, how one type is configured,
 * which are shown in a module, and what missing amounts cost. GetModuleCurrencies combines two of
 * the other queries through the mediator, while the others each call one script function and
 * convert its result. The price result is what CurrencyCommand.ExchangeCurrency takes as its data.
 */
using Pexa.Meta.Models.Common;
using Pexa.Meta.Models.Currency;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Operations;

public static class CurrencyQuery
{
    /// <summary>Returns the types of currency that matter at the player's current progress.</summary>
    public sealed record GetAllCurrencyTypes : IQuery<IReadOnlyList<int>>
    {
        public sealed class Handler : JsQueryHandler<GetAllCurrencyTypes, IReadOnlyList<int>>
        {
            protected override string GetJsFuncName => "getAllActiveCurrencyId";

            protected override IJsConverter<IReadOnlyList<int>> GetConverter(JsConverters converters) =>
                CommonJsConverters.IntArray;

            protected override object GetJsArgs(GetAllCurrencyTypes request) => State.State.GetJsProgress();
        }
    }

    public sealed record GetCurrencySettingsByType(int CurrencyType) : IQuery<CurrencySettings?>
    {
        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<GetCurrencySettingsByType, CurrencySettings?>
        {
            public override CurrencySettings? Handle(GetCurrencySettingsByType request)
            {
                var settings = rules.CallFunction(
                    "getCurrencySettings",
                    converters.CurrencySettingsConverter,
                    request.CurrencyType
                );
                // An unknown type is logged and returned as null, so callers have to handle null,
                // as IsShown does.
                if (settings == null)
                    Log.Error($"There is no currency with type '{request.CurrencyType}'");
                return settings;
            }
        }
    }

    public sealed record GetModuleCurrencies(ModuleName Module) : IQuery<ModuleCurrenciesResult>
    {
        public sealed class Handler(IMediator mediator) : QueryHandler<GetModuleCurrencies, ModuleCurrenciesResult>
        {
            /// <summary>
            /// Keeps the order of the active types. It dispatches one query for the list and one
            /// more for each type in it, so five active types mean six dispatches.
            /// </summary>
            public override ModuleCurrenciesResult Handle(GetModuleCurrencies request) =>
                new([.. mediator.Dispatch(new GetAllCurrencyTypes()).Where(type => IsShown(type, request.Module))]);

            /// <summary>
            /// A type without settings counts as not shown, so it drops out of the result instead
            /// of failing the whole list.
            /// </summary>
            bool IsShown(int type, ModuleName module) =>
                mediator.Dispatch(new GetCurrencySettingsByType(type))?.ShowInModules.Contains(module) ?? false;
        }
    }

    /// <summary>Returns the price at which missing currency can be bought.</summary>
    /// <param name="NeededCurrency">Missing amounts by type of currency.</param>
    public sealed record AdditionalCurrencyPurchase(Dictionary<int, int> NeededCurrency)
        : IQuery<AdditionalCurrencyPurchaseResult>
    {
        /// <summary>
        /// Collects the messages into a dictionary by type: 300 of type 2 and 5 of type 7 become
        /// {2: 300, 7: 5}. ToDictionary throws if a type occurs twice, so amounts of the same type
        /// must be added up beforehand.
        /// </summary>
        public AdditionalCurrencyPurchase(params IEnumerable<pexaDTO.Currency> needed)
            : this(needed.ToDictionary(currency => currency.Type, currency => (int)currency.Amount)) { }

        public sealed class Handler(IJsExecutor rules, JsConverters converters)
            : QueryHandler<AdditionalCurrencyPurchase, AdditionalCurrencyPurchaseResult>
        {
            public override AdditionalCurrencyPurchaseResult Handle(AdditionalCurrencyPurchase request) =>
                rules.CallFunction(
                    "additionalCurrencyPurchase",
                    converters.AdditionalCurrencyInGame,
                    new AdditionalCurrencyPurchaseSettings(request.NeededCurrency.ToJs())
                );
        }
    }
}
