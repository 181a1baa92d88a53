using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.PresentationModels;

/// <summary>The sprites that stand for rewards within a text.</summary>
public sealed record RewardSpriteSymbolsConfig(
    Dictionary<RewardDataType, string> Rewards,
    Dictionary<int, string> Currencies
)
{
    public string GetIconSymbolName(RewardData reward) =>
        reward.Type == RewardDataType.Currency ? Currencies[reward.Currency!.Type] : Rewards[reward.Type];
}
