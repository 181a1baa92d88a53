namespace Pexa.Common.Combat.FrameData.IntervalProcessors;

/// <summary>What attacks share with ranged weapons and hazards.</summary>
public static class IntervalProcessorsExtensions
{
    /// <summary>Notes who hit an entity, and who earns what becomes of it.</summary>
    /// <param name="hitmarkLifetime">Ticks for which an earlier hit may keep its mark.</param>
    public static void UpdateHitMarks(
        World world,
        CommandBuffer commands,
        Entity entity,
        Entity character,
        Entity player,
        NetworkTick tick,
        int hitmarkLifetime
    )
    {
        commands.Set(
            entity,
            new HitmarkSource
            {
                LastHitCharacter = character,
                LastHitPlayer = player,
                LastHitTick = tick,
            }
        );
        if (!world.TryGet(entity, out HitmarkSourceBaked source) || !source.AutoSendHitmarkBool)
            return;
        if (
            world.TryGet(entity, out HitmarkHolderBaked baked)
            && baked.UpdateOnlyIfEmptyBool
            && world.TryGet(entity, out HitmarkHolder held)
            && !held.IsEmpty(tick, hitmarkLifetime)
        )
            return;
        commands.Set(
            entity,
            new HitmarkHolder
            {
                Character = character,
                Player = player,
                HitTick = tick,
            }
        );
    }
}
