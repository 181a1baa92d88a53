/*
 * Sorts a trigger contact by the type of `SpecialObject` and applies its result to the character.
 * `Execute` first finds out which entity is the hazard, then calls the handler for a red or a
 * pushing object. Both handlers read the world and queue most changes in the context's command
 * buffer, so later contacts in the tick still see the old components. A push passes a chain of
 * checks (repeat, cooldown, invincibility, effect) before `Credit` names who caused it. Only the
 * push times are written to the world at once, by `RecordPush`, and `IsCoolingDown` reads them.
 */
using Pexa.Utils;

namespace Pexa.Common.Triggers.Systems;

using DeathInfo = Character.DeathInfo.DeathInfo;

/// <summary>Handles a character who touches a hazard: a red object kills, a pushing one knocks back. The player who hit
/// the hazard last gets the credit.</summary>
public static class SpecialObjectInteractionHandler
{
    public static void Execute(in TriggerEvent contact, in TriggerInteractSystem.TriggerContext context)
    {
        var hazard = contact.EntityA;
        var victim = contact.EntityB;
        var key = contact.ColliderKeyA;
        var victimKey = contact.ColliderKeyB;
        // The two entities of a contact can come in either order. They are passed by reference so
        // that the lookup can put the one with `SpecialObject` into `hazard`, together with its
        // collider key.
        if (
            !TriggerEventUtility.FindEntityAndColliderWithLookUp<SpecialObject>(
                context.World,
                ref hazard,
                ref victim,
                ref key,
                ref victimKey
            ) || !context.World.Has<CharacterTag>(victim)
        )
            return;
        var special = context.World.Get<SpecialObject>(hazard);
        switch (special.Type)
        {
            case SpecialObjectType.PushCollider:
                HandlePushColliderInteraction(victim, victimKey, hazard, special, context);
                break;
            case SpecialObjectType.RedObject:
                HandleRedObjectInteraction(victim, hazard, special, context);
                break;
        }
    }

    static void HandleRedObjectInteraction(
        Entity victim,
        Entity hazard,
        in SpecialObject special,
        in TriggerInteractSystem.TriggerContext context
    )
    {
        var world = context.World;
        // A character without health left is not killed again while it touches the hazard.
        if (!(world.Get<Health>(victim).Hp > 0))
            return;

        RequestUtility.NewPrediction(
            context.Commands,
            new HitDamage { DamagedCharacter = victim, AttackShouldKillEnemy = true }
        );
        // An index of -1 selects the shared default.
        context.Commands.Add(
            victim,
            special.DeathInfoIndex == -1
                ? context.DefaultDeathInfo.DeathInfo
                : new DeathInfo { Index = special.DeathInfoIndex }
        );
        // Only the source changes; `with` keeps the rest of the reaction.
        context.Commands.Set(victim, world.Get<HitReactionComponent>(victim) with { ActualSource = hazard });
        // If nobody has hit the hazard, or that player no longer exists, the victim's hit marks
        // are left as they are.
        if (world.TryGet(hazard, out HitmarkSource source) && world.Exists(source.LastHitPlayer))
            IntervalProcessorsExtensions.UpdateHitMarks(
                world,
                context.Commands,
                victim,
                source.LastHitCharacter,
                source.LastHitPlayer,
                context.Tick,
                context.HitmarkLifetime
            );
        if (!world.TryGet(hazard, out CollisionEffects effects))
            return;
        foreach (ref readonly var effect in effects.Data.AsSpan())
            HazardContact.TryFillCollisionDataAndShowHitEffect(victim, hazard, context, effect, out _);
    }

    static void HandlePushColliderInteraction(
        Entity victim,
        ColliderKey victimKey,
        Entity hazard,
        in SpecialObject special,
        in TriggerInteractSystem.TriggerContext context
    )
    {
        var world = context.World;
        var reaction = world.Get<HitReactionComponent>(victim);
        var holder = world.Get<HitmarkHolder>(victim);
        // Contact can last for many ticks, but one push should count once. The same hazard is
        // ignored if the victim was hit in this tick, still has reaction data, or has a finish
        // tick that lies ahead. Another hazard can still push during that time.
        if (
            reaction.ActualSource == hazard
            && (
                holder.HitTick == context.Tick
                || reaction.HasHitReactionData
                || reaction.HitReactionFinishTick.IsValid && reaction.HitReactionFinishTick.IsNewerThan(context.Tick)
            )
        )
            return;

        // The single `&` makes `TryGet` run even without a cooldown, so the compiler sees
        // `identity` as assigned. Its ID is used only when `hasCooldown` is true.
        var hasCooldown = special.HasCooldown & world.TryGet(victim, out Identity identity);
        if (
            hasCooldown
            && IsCoolingDown(world.TryBuffer<SpecialObjectCooldownElement>(hazard), identity.ID, special, context)
        )
            return;
        if (
            CombatExtensions.IsInvincibleToHitType(
                world,
                victim,
                victimKey,
                special.HitType,
                out var bodyPart,
                out var blockedEffect
            )
        )
        {
            // A blocked push can show an effect of its own, but it causes no reaction and starts
            // no cooldown.
            if (!blockedEffect.PresetId.IsEmpty)
                context.Commands.Create(
                    blockedEffect.At(world.Get<LocalTransform>(victim)) with
                    {
                        Target = victim,
                        Start = context.Tick,
                        AssociatedWithEntity = victim,
                    }
                );
            return;
        }
        // The pattern matches a list of exactly one effect. The push takes its direction from that
        // effect, so with none, with two, or with an unknown rule the victim is not pushed.
        if (
            !world.TryGet(hazard, out CollisionEffects effects)
            || effects.Data is not [var effect]
            || !HazardContact.TryFillCollisionDataAndShowHitEffect(victim, hazard, context, effect, out var direction)
        )
            return;

        var (character, player, tick) = Credit(hazard, reaction, holder, context);
        // The whole component is replaced, so fields not named here, such as
        // `HitReactionFinishTick`, return to their defaults.
        context.Commands.Set(
            victim,
            new HitReactionComponent
            {
                HitReactionBeginTick = context.Tick,
                HitReactionFromAttackType = special.AttackType,
                AffectedBodyPart = bodyPart,
                ActualSource = hazard,
                HitDirection = direction,
                AttackStartTick = tick,
            }
        );
        IntervalProcessorsExtensions.UpdateHitMarks(
            world,
            context.Commands,
            victim,
            character,
            player,
            tick,
            context.HitmarkLifetime
        );
        // The time is recorded only here, after all checks, so a push that was refused does not
        // delay the next one.
        if (hasCooldown)
            RecordPush(world, hazard, identity.ID, context.Tick);
    }

    /// <summary>
    /// Looks first for the player who last hit the hazard, and dates that hit to the current tick.
    /// Otherwise the character who last hit the victim is credited, if that hit is recent enough
    /// not to count as suicide; the tick is then the start of that earlier attack. If neither
    /// applies, the entities and the tick are defaults.
    /// </summary>
    static (Entity character, Entity player, NetworkTick tick) Credit(
        Entity hazard,
        in HitReactionComponent reaction,
        in HitmarkHolder holder,
        in TriggerInteractSystem.TriggerContext context
    )
    {
        var world = context.World;
        if (world.TryGet(hazard, out HitmarkSource source) && world.Exists(source.LastHitPlayer))
            return (source.LastHitCharacter, source.LastHitPlayer, context.Tick);
        if (
            world.Has<CharacterTag>(holder.Character)
            && holder.HitTick.IsValid
            && !ScoreExtension.IsSuicide(
                context.KillScoreSettings,
                holder.HitTick,
                context.Tick,
                context.SimulationTickRate
            )
        )
            return (holder.Character, holder.Player, reaction.AttackStartTick);
        return default;
    }

    static bool IsCoolingDown(
        DynamicBuffer<SpecialObjectCooldownElement> pushes,
        int id,
        in SpecialObject special,
        in TriggerInteractSystem.TriggerContext context
    )
    {
        // The ID is the index into the list. An ID past the end has no recorded push, and neither
        // has an element that was added only because a higher ID needed room.
        if (id >= pushes.Length || !pushes[id].LastTick.IsValid)
            return false;
        // With a cooldown of 60 ticks and a push at tick 100, tick 160 gives 100, which is not
        // newer, so the hazard still waits. Tick 161 gives 101, and the push is allowed.
        var ready = context.Tick.Add(-TimeExtensions.TicksByRate(special.Cooldown, context.SimulationTickRate));
        return !ready.IsNewerThan(pushes[id].LastTick);
    }

    /// <summary>Writes directly, not through a command buffer: each character has its own element, and the list grows
    /// with the number of characters.</summary>
    static void RecordPush(World world, Entity hazard, int id, NetworkTick tick)
    {
        var pushes = world.AddBuffer<SpecialObjectCooldownElement>(hazard);
        // An ID of 7 needs a length of 8.
        if (id >= pushes.Length)
            pushes.Resize(id + 1);
        // A second contact of the same pair in this tick already finds this value and is stopped
        // by the cooldown, although the queued reaction is not visible yet.
        pushes[id].LastTick = tick;
    }
}
