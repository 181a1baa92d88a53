using Engine.Rendering;

namespace Pexa.Meta.Models.Currency;

/// <summary>How a currency looks, and on which screens it is shown.</summary>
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

/// <summary>An offer for currency that the player lacks: what they would get, and at what price.</summary>
public sealed record AdditionalCurrencyPurchaseResult(pexaDTO.Loot Loot, IEnumerable<pexaDTO.Currency> Currency);
