using Engine.Rendering;

namespace Pexa.Meta.Models.Currency;

/// <summary>How and where a currency is shown.</summary>
public sealed record CurrencySettings(
    int PositionPriority,
    string Alias,
    string Icon,
    string BigIcon,
    IReadOnlyList<ModuleName> ShowInModules,
    Color Color,
    Gradient? Gradient
);

public sealed record ModuleCurrenciesResult(IReadOnlyList<int> CurrenciesToShow);

/// <summary>The quote for currency that the player lacks: what he would get, and for what price.</summary>
public sealed record AdditionalCurrencyPurchaseResult(pexaDTO.Loot Loot, IEnumerable<pexaDTO.Currency> Currency);
