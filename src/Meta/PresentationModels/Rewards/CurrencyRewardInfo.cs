namespace Pexa.Meta.PresentationModels;

public enum CurrencyRewardType
{
    FromLoot,
    Added,
}

/// <summary>The amount of one currency in the player's wallet before and after a reward.</summary>
public sealed record CurrencyRewardInfo(
    pexaDTO.Currency InitialValue,
    pexaDTO.Currency FinalValue,
    CurrencyRewardType CurrencyRewardType
)
{
    public long RewardAmount => FinalValue.Amount - InitialValue.Amount;
}
