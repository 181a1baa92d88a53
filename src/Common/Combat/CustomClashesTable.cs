namespace Pexa.Common.Combat;

/// <summary>How two kinds of attack resolve when they meet, where priorities alone should not decide. One a world.</summary>
public struct CustomClashesTableSingletonStorage : IComponent
{
    public CustomClashesTableSingletonStorageBlob CustomClashesSettingsBlob;

    /// <summary>The order counts: (a, b) and (b, a) are two entries.</summary>
    public readonly bool TryGetCustomClash(
        AttackType player1Attack,
        AttackType player2Attack,
        out HitReactionType hitReactionForPlayer1,
        out HitReactionType hitReactionForPlayer2
    )
    {
        var key = new CustomClashesKey(player1Attack, player2Attack);
        var found = CustomClashesSettingsBlob.Map.TryGetValue(key, out var value);
        (hitReactionForPlayer1, hitReactionForPlayer2) = value;
        return found;
    }
}

public sealed class CustomClashesTableSingletonStorageBlob(Dictionary<CustomClashesKey, CustomClashesValue> map)
{
    public readonly Dictionary<CustomClashesKey, CustomClashesValue> Map = map;
}

public readonly record struct CustomClashesKey(AttackType Player1Attack, AttackType Player2Attack)
{
    public override int GetHashCode() => unchecked((int)Player2Attack + (int)Player1Attack * 23 + 8993);

    public override string ToString() => $"(p1:{Player1Attack} | p2:{Player2Attack})";
}

public readonly record struct CustomClashesValue(
    HitReactionType HitReactionForPlayer1,
    HitReactionType HitReactionForPlayer2
);
