using pexaDTO;

namespace Pexa.Servers;

// Types for results that several rules return.

/// <summary>Amounts by currency.</summary>
sealed class Price : Dictionary<int, long>
{
    public IEnumerable<Currency> Parts =>
        this.OrderBy(part => part.Key).Select(part => new Currency { Type = part.Key, Amount = part.Value });
}

sealed record Reward(Loot Loot, int NewSeed);

sealed record CombinedReward(Loot Loot, int Seed);

/// <summary>A banner or promo that is open now.</summary>
/// <param name="EndsAt">When it closes; null if it stays open.</param>
sealed record Opening(int Id, long? EndsAt);
