/*
 * Runs the hit detection of an attack and applies the consequences of each hit. An update overlaps
 * the attack's shape with the physics world, drops the attacker and those already hit, and passes
 * the rest to Hit. That checks invincibility and teams, lets ApplyHit settle clashes and write the
 * victim's reaction, then requests damage and starts effects, shakes and hit stops. The list of
 * affected targets, cleared when the interval begins, carries over between ticks, whereas the
 * shared list of overlaps is refilled on each update.
 */
using Engine.Hosting;

namespace Pexa.Common.Combat.FrameData.IntervalProcessors.Intervals;

/// <summary>Hits everybody whom the attack's shape touches during the interval, each of them once. Hits are judged by
/// the state at the start of the tick. The attacker's own data is written directly, that of the victims after all
/// attacks of the tick.</summary>
public readonly struct AttackIntervalProcessor : IIntervalProcessor<AttackIntervalBlob>
{
    public static void OnBegin(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        FrameDataBlob blob,
        in AttackIntervalBlob attack
    )
    {
        // Victims of an earlier attack interval must be open to this one, so the list starts
        // empty.
        attacker.FrameDataAffectedTargets.Clear();
        if (context.TryGetShake(attack.SelfShakeOnStartPresetHash, out var shake))
            ShakeSelf(
                context,
                attacker,
                new ClipTicks(blob, context.WorldContext.DT),
                shake,
                attack.SelfShakeOnStartPresetHash
            );
    }

    public static void OnUpdate(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        FrameDataBlob blob,
        in AttackIntervalBlob attack
    )
    {
        // A tap during the interval neither starts the next attack nor is remembered for it.
        attacker.GeneralInputComponentData.BufferedAttackStartTick = NetworkTick.Invalid;
        // The comparison with true covers both a character without a set of colliders, where the
        // result is null, and a set without this type.
        if (
            attacker.FrameDataState.AttackColliders?.AttackColliders.TryGetValue(
                (int)attack.AttackColliderType,
                out var shape
            ) != true
        )
        {
            Log.Once(
                LogLevel.Error,
                $"An attack uses {attack.AttackColliderType}, which its character has no hit shape for."
            );
            return;
        }
        // The query has to come first, because it replaces whatever an earlier user left in the
        // shared list.
        OverlapHits(context, attacker, shape);
        // The span points into the list itself, so nothing called from this loop may add to or
        // clear the shared hits.
        foreach (ref readonly var hit in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(context.Hits))
        {
            // A victim with several colliders can turn up more than once in one query. Only the
            // first of these hits counts.
            if (hit.Entity == attacker.Entity || HasAffected(hit.Entity, attacker))
                continue;
            // The victim is recorded before the hit is judged. One who blocks it by invincibility,
            // or wins the clash, is therefore not tried again on later ticks of the interval.
            attacker.FrameDataAffectedTargets.Add(
                new FrameDataAffectedTargetData
                {
                    Target = hit.Entity,
                    Tick = context.Tick,
                    AttackType = attack.AttackType,
                }
            );
            Hit(context, attacker, new ClipTicks(blob, context.WorldContext.DT), attack, hit);
        }
    }

    /// <summary>Places the attack's shape at the attacker, and collects everything that it touches.</summary>
    static void OverlapHits(in IntervalsExecutor.Context context, in FrameDataAspect attacker, in AttackCollider shape)
    {
        var physics = context.WorldContext.PhysicsWorld;
        // The masks come from the attacker's state, not from the interval, so they apply to
        // whichever shape the attack selects.
        var filter = new CollisionFilter(
            attacker.FrameDataState.AttackColliderMask,
            attacker.FrameDataState.HitBoxMask
        );
        ref readonly var transform = ref attacker.Transform;
        // The shape's centre is given along its own rotated axes. It is turned into the attacker's
        // space here, and into world space by TransformPoint below.
        var center = Vector3.Transform(shape.Center, shape.Rotation);
        context.Hits.Clear();
        switch (shape.Type)
        {
            case AttackCollider.ColliderType.Box:
                // The box query takes half extents: a size of 2 along an axis reaches 1 to either
                // side of the centre.
                physics.OverlapBox(
                    transform.TransformPoint(center),
                    transform.Rotation * shape.Rotation,
                    shape.Size * 0.5f,
                    filter,
                    context.Hits
                );
                break;
            case AttackCollider.ColliderType.Sphere:
                physics.OverlapSphere(transform.TransformPoint(center), shape.Radius, filter, context.Hits);
                break;
            case AttackCollider.ColliderType.Capsule:
                // The height includes the round caps, so the radius is taken off each half. With a
                // unit direction, height 2 and radius 0.5, the end points lie 0.5 from the centre,
                // and the caps add another 0.5 at each end.
                var toEnd = Vector3.Transform(shape.Direction, shape.Rotation) * (shape.Height * 0.5f - shape.Radius);
                physics.OverlapCapsule(
                    transform.TransformPoint(center - toEnd),
                    transform.TransformPoint(center + toEnd),
                    shape.Radius,
                    filter,
                    context.Hits
                );
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(shape), shape.Type, "unknown hit shape");
        }
    }

    /// <summary>
    /// A linear search, made for each overlap. The list holds only the victims of the current
    /// interval.
    /// </summary>
    static bool HasAffected(Entity entity, in FrameDataAspect attacker)
    {
        foreach (ref readonly var affected in attacker.FrameDataAffectedTargets)
            if (affected.Target == entity)
                return true;
        return false;
    }

    /// <summary>
    /// Judges one overlap and carries out its effects. The order matters: the checks that can
    /// reject the hit come before anything that uses up the item, marks the attack as successful or
    /// requests damage.
    /// </summary>
    static void Hit(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        in ClipTicks clip,
        in AttackIntervalBlob attack,
        in DistanceHit hit
    )
    {
        var world = context.World;
        var victim = hit.Entity;
        // An attack without a hit type of its own takes that of the held item.
        var hitType =
            attack.HitType == HitType.None
                ? context.Singletons.ItemTable.GetItemHitType(attacker.ActiveItem.Type)
                : attack.HitType;
        // Invincibility is checked before teams, so an invincible teammate also shows the blocked
        // effect, even when friendly fire is off.
        if (
            CombatExtensions.IsInvincibleToHitType(
                world,
                victim,
                hit.ColliderKey,
                hitType,
                out var bodyPart,
                out var blockedEffect
            )
        )
        {
            // A blocked hit has only this effect: no reaction, damage, shake or hit stop follows,
            // and the item keeps its charges.
            context.Raise(
                blockedEffect.At(world.WorldTransform(victim)) with
                {
                    Target = victim,
                    AssociatedWithEntity = victim,
                }
            );
            return;
        }
        // Something without a hit reaction can't be hit. It is passed over without using up the
        // item.
        if (!world.Has<HitReactionComponent>(victim))
            return;

        // Having a team link is what counts as being a character here. Other victims still take a
        // reaction and damage, but are never friendly and get no shake or hit stop.
        var isCharacter = world.TryGet(victim, out TeamLink team);
        var friendly = isCharacter && world.TryGet(attacker.Entity, out TeamLink own) && AreTeammates(own, team);
        if (friendly && !context.Singletons.CoopSettings.AllowFriendlyFire)
            return;
        // After a lost clash the item isn't used up, and the attack isn't marked as having hit.
        if (!ApplyHit(context, attacker, clip, attack, victim, bodyPart, isCharacter, friendly))
            return;

        ref var state = ref attacker.FrameDataState;
        // The flag must be read before it is set, since the hit stop at the end depends on it too.
        // OnBegin doesn't clear it, so within one run of the frame data a later attack interval
        // can find it already set.
        var isFirstHit = !state.ItemConsumablesAlreadyExpired;
        if (isFirstHit)
        {
            state.ItemConsumablesAlreadyExpired = true;
            ExpireItemConsumables(context, attacker);
        }
        state.AttackHitEnemy = true;
        state.AttackHitEnemyTick = context.Tick;
        // Damage is only requested here, by attack type and victim. No amount is worked out in
        // this code.
        RequestUtility.NewSimulation(
            context.Ecb,
            new HitDamage
            {
                AttackType = attack.AttackType,
                DamagedCharacter = victim,
                AttackShouldKillEnemy = attack.AttackShouldKillEnemy,
            }
        );
        ShowImpact(context, attacker, attack, hit, friendly);
        // This return also skips the attacker's own hit stop, not just the shakes.
        if (friendly && !attack.EnableShakeImpactsForTeammates)
            return;
        if (isCharacter)
            ShakeTarget(context, attacker, clip, attack, hit);
        // Runs for each victim, so with several in one tick the attacker keeps the shake of the
        // last, with its hit position as the epicentre.
        ShakeSelf(context, attacker, clip, attack, hit.Position);

        // In a crowd, a stop for each victim would hold the attacker for seconds.
        if (isFirstHit)
            StopSelf(context, attacker, clip, attack.HitstopForSelf);
    }

    /// <summary>Whether two characters are in the same team. Those without a team are nobody's teammates.</summary>
    static bool AreTeammates(in TeamLink first, in TeamLink second) => !first.Team.IsNull && first.Team == second.Team;

    /// <summary>Resolves a clash, and gives the victim their hit reaction, hit stop and hit marks. Returns false if the
    /// victim's own attack was stronger; then this attack has no effect.</summary>
    static bool ApplyHit(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        in ClipTicks clip,
        in AttackIntervalBlob attack,
        Entity victim,
        HitBoxType bodyPart,
        bool isCharacter,
        bool friendly
    )
    {
        var world = context.World;
        var begin = context.Tick;
        // A victim in the middle of their own attack reacts after a delay, which leaves that
        // attack time to land and cause a clash. Others react on this tick.
        if (world.TryGet(victim, out FrameDataComponent victimState) && victimState.FrameDataEnabled)
            begin = begin.Add(clip.At(attack.DelayFramesBeforeHitReaction));

        var reaction = attack.EnemyHitReactionSuccess;
        var attackerReaction = world.Get<HitReactionComponent>(attacker.Entity);
        // It is a clash only if the attacker has a reaction pending and their latest hit mark
        // names this victim. A reaction caused by somebody else doesn't weaken the attack.
        if (
            attackerReaction.HasHitReactionData
            && world.Get<HitmarkHolder>(attacker.Entity).Character == victim
            && !ResolveClash(context, attack, attacker.Entity, attackerReaction, out reaction)
        )
            return false;

        // The hit stop comes before the reaction because its length goes into DurationOffset, so
        // that the reaction accounts for the time spent frozen. Zero means no hit stop.
        var stopLength = isCharacter ? StopTarget(context, clip, attack.HitstopForTarget, victim, begin) : 0;
        var character = attacker.Entity;
        var player = attacker.PlayerLink.PlayerEntity;
        if (friendly)
        {
            // A teammate's hit doesn't change who gets the credit.
            reaction = attack.TeammateHitReactionSuccess;
            var credited = world.Get<HitmarkHolder>(victim);
            character = credited.Character;
            player = credited.Player;
        }
        // The reaction is recorded in the command buffer, so other attacks of this tick still see
        // the victim's previous one. It also carries this attack's priority and tie reaction,
        // which ResolveClash reads if the victim strikes back.
        context.Ecb.Set(
            victim,
            new HitReactionComponent
            {
                HitReactionBeginTick = begin,
                HitReactionFromAttackType = attack.AttackType,
                HitReactionFromAttackWithPriority = attack.AttackPriority,
                HitReactionType = reaction,
                AttackerSelfHitReactionType = attack.SelfHitReactionOnTie,
                AffectedBodyPart = bodyPart,
                ItemType = attacker.ActiveItem.Type,
                ItemSkinId = attacker.ActiveItem.SkinId,
                DurationOffset = stopLength,
                ActualSource = character,
                FromTeammate = friendly,
                HitDirection = GetHitDirection(
                    attacker.Transform,
                    world.WorldTransform(victim).Position,
                    attack.HorizontalImpulseDirection,
                    attack.ImpulseDirectionMaxDispersion
                ),
                AttackStartTick = attacker.FrameDataState.FrameDataBeginTime,
            }
        );
        // After a teammate's hit, the character and player passed here are those already credited,
        // so the mark keeps its owner.
        IntervalProcessorsExtensions.UpdateHitMarks(
            world,
            context.Ecb,
            victim,
            character,
            player,
            context.Tick,
            TimeExtensions.TicksByRate(
                context.Singletons.KillScoreSettings.NonSuicideTimeout,
                context.WorldContext.SimulationTickRate
            )
        );
        return true;
    }

    /// <summary>Resolves a clash: the attacker hits the character whose attack they have just been hit by. Returns
    /// false if that attack was the stronger one.</summary>
    static bool ResolveClash(
        in IntervalsExecutor.Context context,
        in AttackIntervalBlob attack,
        Entity attacker,
        HitReactionComponent own,
        out HitReactionType victimReaction
    )
    {
        // A custom clash for this pair of attack types goes before any comparison of priorities,
        // and sets the reactions of both sides.
        if (
            context.Singletons.CustomClashesTable.TryGetCustomClash(
                attack.AttackType,
                own.HitReactionFromAttackType,
                out var attackerReaction,
                out victimReaction
            )
        )
        {
            own.HitReactionType = attackerReaction;
            context.Ecb.Set(attacker, own);
            return true;
        }
        // The normal reaction is the default. Of the outcomes below, only a tie replaces it.
        victimReaction = attack.EnemyHitReactionSuccess;
        switch (Outcome(attack.AttackPriority, own.HitReactionFromAttackWithPriority))
        {
            case ClashOutcome.Wins:
                // The winner sheds the reaction they were about to suffer. The cleared component
                // has to be written back, or the hit would still take effect.
                own.Reset();
                own.HitReactionBeginTick = default;
                context.Ecb.Set(attacker, own);
                return true;
            case ClashOutcome.Ties:
                // In a tie each side suffers the reaction that their own attack prescribes for its
                // user. The victim's was stored in the attacker's reaction when the victim's hit
                // landed.
                victimReaction = own.AttackerSelfHitReactionType;
                own.HitReactionType = attack.SelfHitReactionOnTie;
                context.Ecb.Set(attacker, own);
                return true;
            // The attacker's pending reaction stays untouched, so both sides suffer the other's
            // hit in full.
            case ClashOutcome.BothLand:
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// The result of a clash, seen from the side whose priority is passed first to Outcome.
    /// </summary>
    public enum ClashOutcome
    {
        Loses,
        Ties,
        Wins,
        BothLand,
    }

    /// <summary>Compares the priorities of two attacks that meet. Two attacks of the highest priority both
    /// land.</summary>
    public static ClashOutcome Outcome(AttackPriority mine, AttackPriority theirs)
    {
        // Must stay equal to the highest attack priority. For example, 3 against 2 wins, 2 against
        // 2 ties, and 3 against 3 lets both attacks land.
        const int unstoppable = 3;
        return mine > theirs ? ClashOutcome.Wins
            : mine < theirs ? ClashOutcome.Loses
            : (int)mine == unstoppable ? ClashOutcome.BothLand
            : ClashOutcome.Ties;
    }

    /// <summary>Returns the direction in which a hit pushes: the authored one, turned towards the victim by at most
    /// `maxDispersion` degrees. It is horizontal and normalised, or zero when both characters are at the same
    /// position.</summary>
    public static Vector3 GetHitDirection(
        in LocalTransform attacker,
        Vector3 victim,
        Vector3 authored,
        float maxDispersion
    )
    {
        // Height is dropped from both directions, so a victim above or below is not pushed up or
        // down by this vector.
        var to = (victim - attacker.Position).Horizontal().NormalizeOrZero();
        var from = attacker.TransformDirection(authored.Horizontal().NormalizeOrZero());
        var angle = MathHelper.SignedAngle(from, to, Vector3.UnitY);
        // With a limit of 30 degrees, a victim 20 degrees off the authored direction is pushed
        // straight away from the attacker. One at -50 degrees is pushed along the authored
        // direction turned by -30.
        return MathF.Abs(angle) <= maxDispersion
            ? to
            : Vector3.Transform(from, Rotations.AboutUp(angle < 0 ? -maxDispersion : maxDispersion));
    }

    /// <summary>
    /// Takes the cost of a successful hit from the held item. Hit calls it once, on the first hit,
    /// however many victims follow. Items not set to expire on a hit are left alone.
    /// </summary>
    static void ExpireItemConsumables(in IntervalsExecutor.Context context, in FrameDataAspect attacker)
    {
        var item = attacker.ActiveItem.Type;
        if (
            item == ItemType.None
            || !context.Singletons.ItemTable.TryGetItemConsumablesData(item, out var use)
            || !use.ExpireSuccessHit
        )
            return;
        ref var remaining = ref attacker.ItemConsumable;
        // Charges and timer are separate, and an item may lose both. Neither drops below zero: 2
        // charges less a cost of 3 leave 0.
        if (use.HasCharges)
            remaining.Charges = Math.Max(0, remaining.Charges - use.UsingExpireCharges);
        if (use.HasTimer)
            remaining.TimerTicks = Math.Max(
                0,
                remaining.TimerTicks
                    - TimeExtensions.TicksByRate(use.UsingExpireTimer, context.WorldContext.SimulationTickRate)
            );
    }

    static void ShowImpact(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        in AttackIntervalBlob attack,
        in DistanceHit hit,
        bool friendly
    )
    {
        // Teammates and enemies have separate effect lists, and the held item then selects the
        // entry. Without a matching entry the hit simply shows nothing.
        var list = friendly ? attack.VisualImpactForTeammatePresetHash : attack.VisualImpactForEnemyPresetHash;
        if (!context.Singletons.SkinImpactEffectsStorage.TryGetImpactEffect(list, attacker.ActiveItem, out var effect))
            return;
        var rotation = Euler.Xyz(effect.Rotation);
        // Adds the direction from attacker to victim to the preset's own rotation, which otherwise
        // stands alone.
        if (attack.RotateEffectToHitDirection)
            rotation *= Rotations.Look(context.World.WorldTransform(hit.Entity).Position - attacker.Transform.Position);
        context.Raise(
            new ImpactEffects.ImpactEffectCreateRequest
            {
                Target = hit.Entity,
                EffectPresetId = effect.PresetId,
                Position = hit.Position,
                Rotation = rotation,
                AssociatedWithEntity = attacker.Entity,
            }
        );
    }

    /// <summary>
    /// Shakes the victim's body and camera, each only if its preset exists. Both go through the
    /// command buffer, since they belong to another entity.
    /// </summary>
    static void ShakeTarget(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        in ClipTicks clip,
        in AttackIntervalBlob attack,
        in DistanceHit hit
    )
    {
        if (context.FindShake(attack.TargetShakeOnHitPresetHash, out var shake))
            context.Ecb.Set(
                hit.Entity,
                new CharacterShakeComponent
                {
                    BeginTick = context.Tick.Add(clip.At(shake.StartOffsetFrames)),
                    PresetID = attack.TargetShakeOnHitPresetHash,
                }
            );
        if (context.FindShake(attack.TargetCameraShakeOnHit, out shake))
            context.Ecb.Set(
                hit.Entity,
                CameraShake(context, attacker, clip, attack, shake, attack.TargetCameraShakeOnHit, hit.Position)
            );
    }

    /// <summary>
    /// Shakes the attacker's body and camera after a hit. The components are written directly, and
    /// so replace a shake that the start of the interval had set.
    /// </summary>
    static void ShakeSelf(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        in ClipTicks clip,
        in AttackIntervalBlob attack,
        Vector3 epicenter
    )
    {
        if (context.FindShake(attack.SelfShakeOnHitPresetHash, out var shake))
            ShakeSelf(context, attacker, clip, shake, attack.SelfShakeOnHitPresetHash);
        if (context.FindShake(attack.SelfCameraShakeOnHit, out shake))
            attacker.CharacterCameraShakeComponent = CameraShake(
                context,
                attacker,
                clip,
                attack,
                shake,
                attack.SelfCameraShakeOnHit,
                epicenter
            );
    }

    /// <summary>
    /// Starts a body shake from a preset that the caller has already found. It serves both the
    /// start of the interval and the hits, which differ only in preset.
    /// </summary>
    static void ShakeSelf(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        in ClipTicks clip,
        in ShakePresetBlob shake,
        int hash
    ) =>
        attacker.CharacterShakeComponent = new CharacterShakeComponent
        {
            BeginTick = context.Tick.Add(clip.At(shake.StartOffsetFrames)),
            PresetID = hash,
        };

    /// <summary>Creates a camera shake. If the preset asks for it, it also shakes the cameras of those nearby, with the
    /// preset of the victim's body shake.</summary>
    static CharacterCameraShakeComponent CameraShake(
        in IntervalsExecutor.Context context,
        in FrameDataAspect attacker,
        in ClipTicks clip,
        in AttackIntervalBlob attack,
        in ShakePresetBlob shake,
        int hash,
        Vector3 epicenter
    )
    {
        // The start offset delays the whole shake. The end is counted from the delayed start, so
        // the duration isn't shortened.
        var begin = context.Tick.Add(clip.At(shake.StartOffsetFrames));
        var end = begin.Add(TimeExtensions.TicksByRate(shake.Duration, context.WorldContext.SimulationTickRate));
        // The impulse for those nearby gets the same start and end as the returned shake. Both the
        // victim's and the attacker's camera shake come through here, so one hit can reach this
        // call twice.
        context.Singletons.ShakePresetStorageSingleton.Raise(
            context.World,
            context.Ecb,
            shake,
            attacker.Transform,
            new WorldImpulse
            {
                BeginTick = begin,
                EndTick = end,
                ShakePresetID = attack.TargetShakeOnHitPresetHash,
                Source = attacker.Entity,
            }
        );
        return new CharacterCameraShakeComponent
        {
            BeginTick = begin,
            EndTick = end,
            ShakePresetID = hash,
            EpicenterPosition = epicenter,
        };
    }

    static void StopSelf(in IntervalsExecutor.Context context, in FrameDataAspect attacker, in ClipTicks clip, int hash)
    {
        if (!context.Singletons.HitStopPresetStorageSingleton.HasItem(hash, out var index))
            return;
        ref readonly var preset = ref context.Singletons.HitStopPresetStorageSingleton.GetPreset(index);
        ref var stop = ref attacker.CharacterHitStopComponent;
        // The right side is evaluated before the assignment, so it still reads the previous stop.
        // If that one holds a speed above about 0.03 (0.001 is its square), it is kept. Otherwise
        // a second hit during a stop could record the halted speed in place of the real one.
        stop = HitStop(context, clip, preset, hash) with
        {
            VelocityAtStart =
                preset.NullifySpeedForDuration && stop.VelocityAtStart.LengthSquared() < 0.001f
                    ? attacker.Body.RelativeVelocity
                    : stop.VelocityAtStart,
            NullifySpeedForDuration = preset.NullifySpeedForDuration,
        };
    }

    /// <summary>Starts the victim's hit stop, and returns the number of ticks from the start of the victim's reaction
    /// to its end.</summary>
    static int StopTarget(
        in IntervalsExecutor.Context context,
        in ClipTicks clip,
        int hash,
        Entity victim,
        NetworkTick reactionBegin
    )
    {
        // Without a preset there is no stop, and the reaction gets no extra duration.
        if (!context.Singletons.HitStopPresetStorageSingleton.HasItem(hash, out var index))
            return 0;
        var stop = HitStop(context, clip, context.Singletons.HitStopPresetStorageSingleton.GetPreset(index), hash);
        context.Ecb.Set(victim, stop);
        // With a stop from tick 100 to 112 and a reaction that begins at 104, this returns 8.
        return stop.EndTick.TicksSince(reactionBegin);
    }

    /// <summary>
    /// Builds the part that both sides of a hit share. Unlike a shake, a hit stop doesn't move its
    /// first tick by the start offset, but stores the offset beside it.
    /// </summary>
    static CharacterHitStopComponent HitStop(
        in IntervalsExecutor.Context context,
        in ClipTicks clip,
        in Combat.HitStop.Components.HitStopPresetBlob preset,
        int hash
    ) =>
        new()
        {
            BeginTick = context.Tick,
            EndTick = context.Tick.Add(
                TimeExtensions.TicksByRate(preset.Duration, context.WorldContext.SimulationTickRate)
            ),
            StartOffset = clip.At(preset.StartOffsetFrames),
            HitStopPresetID = hash,
        };
}
