namespace Pexa.Common.Score;

public static class ScoreExtension
{
    /// <summary>Returns the score of a player's team; 0 if it has none yet.</summary>
    public static ScoreStorageComponent GetScore(
        this DynamicBuffer<ScoreStorageComponent> scores,
        World world,
        Entity player
    ) => TryGetTeamId(world, player, out var team) && team < scores.Length ? scores[team] : default;

    public static void ResetScore(this DynamicBuffer<ScoreStorageComponent> scores, World world, Entity player)
    {
        if (TryGetTeamId(world, player, out var team) && team < scores.Length)
            scores[team].Reset();
    }

    /// <summary>Finds the id of a player's team, which is its index in the lists of scores.</summary>
    public static bool TryGetTeamId(World world, Entity player, out int team)
    {
        var found = world.TryGet(player, out TeamLink link) & world.TryGet(link.Team, out Identity identity);
        team = identity.ID;
        return found;
    }

    /// <summary>Whether the last hit is so long ago that the death counts as the victim's own fault.</summary>
    public static bool IsSuicide(in KillScoreSettings settings, NetworkTick hitTick, NetworkTick now, int tickRate) =>
        now.TicksSince(hitTick) > TimeExtensions.TicksByRate(settings.NonSuicideTimeout, tickRate);

    /// <summary>Whether somebody had hit the victim. If <paramref name="isSuicide"/> is true, the hit was too long ago
    /// to count.</summary>
    public static bool IsKill(
        World world,
        in HitmarkHolder hitmark,
        NetworkTick now,
        in KillScoreSettings settings,
        int tickRate,
        out bool isSuicide,
        out Entity attacker
    )
    {
        var isHit = IsHit(world, hitmark, out attacker);
        isSuicide = !isHit || IsSuicide(settings, hitmark.HitTick, now, tickRate);
        return isHit;
    }

    public static bool IsHit(World world, in HitmarkHolder hitmark, out Entity attacker)
    {
        var isHit = hitmark.HitTick.IsValid && world.Exists(hitmark.Player);
        attacker = isHit ? hitmark.Player : Entity.Null;
        return isHit;
    }

    public static bool IsKnockedOut(World world, in Knockout knockout, in HitmarkHolder hitmark, out Entity attacker)
    {
        var isKnockedOut = knockout.IsKnockedOut && knockout.Tick.IsValid && world.Exists(hitmark.Player);
        attacker = isKnockedOut ? hitmark.Player : Entity.Null;
        return isKnockedOut;
    }

    public static bool IsKnockedOutOnThisTick(
        World world,
        in Knockout knockout,
        in HitmarkHolder hitmark,
        NetworkTick now,
        out Entity attacker
    )
    {
        var isNow = IsKnockedOut(world, knockout, hitmark, out attacker) && knockout.Tick == now;
        if (!isNow)
            attacker = Entity.Null;
        return isNow;
    }
}
