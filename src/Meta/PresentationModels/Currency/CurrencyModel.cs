using Pexa.Meta.Models.Currency;

namespace Pexa.Meta.PresentationModels;

/// <summary>Ids of the currencies that the code refers to. The rule scripts say which of
/// them are in use, and how they look.</summary>
public static class CurrencyConstants
{
    public const int GOLD = 1;
    public const int RUBY = 2;
    public const int TOKENS = 3;
    public const int TOKENS_SHARD = 4;
    public const int EVENT1 = 5;
    public const int EVENT2 = 6;
    public const int GACHA1 = 7;
    public const int GACHA2 = 8;
}

public class CurrencyModel(int type, long amount, IMediator mediator, string? prefix = null) : ICurrencyModel
{
    public CurrencyModel(int type, IMediator mediator)
        : this(type, 0, mediator) { }

    public virtual PoolableComponentType Type => PoolableComponentType.Currency;
    public int CurrencyType => type;
    public long Amount { get; private set; } = amount;
    public CurrencySettings Settings => mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(type))!;
    public bool InAppPrice => false;
    public string Text => FormattableString.Invariant($"{prefix}{Amount}");

    public void UpdateAmount(long newAmount) => Amount = newAmount;
}
