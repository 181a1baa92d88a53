namespace Pexa.Common.Combat;

/// <summary>Singleton that defines how two kinds of attack are resolved when they meet, where their priorities alone
/// should not decide.</summary>
public struct CustomClashesTableSingletonStorage : IComponent
{
    public CustomClashesTableSingletonStorageBlob CustomClashesSettingsBlob;

    /// <summary>Finds the result for two attacks. The order matters: (a, b) and (b, a) are separate entries.</summary>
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
