namespace Pexa.Meta.PresentationModels;

public enum CurrencyRewardType
{
    FromLoot,
    Added,
}

/// <summary>One currency of the wallet, before a reward and after it.</summary>
public sealed record CurrencyRewardInfo(
    pexaDTO.Currency InitialValue,
    pexaDTO.Currency FinalValue,
    CurrencyRewardType CurrencyRewardType
)
{
    public long RewardAmount => FinalValue.Amount - InitialValue.Amount;
}
