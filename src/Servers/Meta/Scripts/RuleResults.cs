using pexaDTO;

namespace Pexa.Servers;

// Shapes in which several rules answer.

/// <summary>Amounts by currency.</summary>
sealed class Price : Dictionary<int, long>
{
    public IEnumerable<Currency> Parts =>
        this.OrderBy(part => part.Key).Select(part => new Currency { Type = part.Key, Amount = part.Value });
}

sealed record Reward(Loot Loot, int NewSeed);

sealed record CombinedReward(Loot Loot, int Seed);

/// <summary>A banner or a promo; without an end it stays.</summary>
sealed record Opening(int Id, long? EndsAt);
