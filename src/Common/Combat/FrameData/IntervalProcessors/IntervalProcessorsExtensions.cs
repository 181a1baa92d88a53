namespace Pexa.Common.Combat.FrameData.IntervalProcessors;

/// <summary>Functions that attacks share with ranged weapons and hazards.</summary>
public static class IntervalProcessorsExtensions
{
    /// <summary>Records who hit an entity, and who gets the credit for what happens to it.</summary>
    /// <param name="hitmarkLifetime">Number of ticks for which an earlier hit keeps the credit.</param>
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
