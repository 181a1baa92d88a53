/*
 * Checks living characters against the level's box after physics and records a kill for those
 * beyond a deadly face. OnUpdate skips the dead, CrossedFace decides whether a face was crossed
 * and which way leads back in, and ShowEffects uses that direction to orient the effects. Nothing
 * is changed directly: damage, death description and effects go into one command buffer.
 */
namespace Pexa.Common.LevelManagement.Systems;

/// <summary>Kills characters who leave the level through a deadly face of its bounds.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[Before<AfterFrameDataSystemEcb>]
[Before<CharacterLocomotionSystem>]
[Before<DamageSystem>]
public sealed class OutOfBoundsKillSystem : SystemBase
{
    Query _living = null!;

    protected override void OnCreate()
    {
        Require<LevelBoundsBox>();
        Require<DefaultDeathInfo>();
        Require<NetworkTime>();
        Require<LevelMapLoaded>();
        _living = Query().All<IsDead, Health>().All<LocalTransform, Simulate>();
    }

    protected override void OnUpdate()
    {
        var level = World.SingletonEntity<LevelBoundsBox>();
        var box = World.Get<LevelBoundsBox>(level);
        World.TryGet(level, out OutOfBoundsKill deadly);
        // Fetched at the first kill, so an update in which nobody leaves the level asks for no
        // buffer.
        CommandBuffer? commands = null;
        foreach (var row in _living)
        {
            // A dead character may still lie outside the box; without this check it would be
            // killed again in later updates.
            if (row.Get<IsDead>().DeathTime.IsValid || row.Get<Health>().IsDead)
                continue;
            var position = row.Get<LocalTransform>().Position;
            if (!CrossedFace(box, deadly, position, out var inward))
                continue;
            commands ??= World.Commands<AfterFrameDataSystemEcb>();
            RequestUtility.NewPrediction(
                commands,
                new HitDamage { DamagedCharacter = row.Entity, AttackShouldKillEnemy = true }
            );
            // An index of -1 means that the level has no death description of its own, so the
            // default one is used.
            commands.Add(
                row.Entity,
                box.DeathInfoIndex == -1
                    ? World.Singleton<DefaultDeathInfo>().DeathInfo
                    : new DeathInfo { Index = box.DeathInfoIndex }
            );
            // Clamping moves the effect onto the box: with Min.X = -10, a character at X = -12
            // gets its effect at X = -10, facing +X.
            if (World.TryGet(level, out CollisionEffects effects))
                ShowEffects(commands, level, effects, Vector3.Clamp(position, box.Min, box.Max), inward);
        }
    }

    /// <summary>Finds the first deadly face beyond which a position lies, and returns the direction from that face back
    /// into the level.</summary>
    public static bool CrossedFace(
        in LevelBoundsBox box,
        in OutOfBoundsKill deadly,
        Vector3 position,
        out Vector3 inward
    )
    {
        // The comparisons are strict, so a position exactly on a face is still inside. Beyond two
        // deadly faces the earlier test wins: past left and bottom gives UnitX. Zero can stand for
        // "no face" because the other results are unit vectors.
        inward =
            deadly.KillLeft && position.X < box.Min.X ? Vector3.UnitX
            : deadly.KillRight && position.X > box.Max.X ? -Vector3.UnitX
            : deadly.KillTop && position.Y > box.Max.Y ? -Vector3.UnitY
            : deadly.KillBottom && position.Y < box.Min.Y ? Vector3.UnitY
            : deadly.KillFront && position.Z > box.Max.Z ? -Vector3.UnitZ
            : deadly.KillBack && position.Z < box.Min.Z ? Vector3.UnitZ
            : Vector3.Zero;
        return inward != Vector3.Zero;
    }

    void ShowEffects(
        CommandBuffer commands,
        Entity level,
        in CollisionEffects effects,
        Vector3 position,
        Vector3 inward
    )
    {
        // The two directions for the rotation must not be parallel, so faces with a vertical
        // inward direction take Z and the others take Y.
        var forward = inward.Y != 0 ? Vector3.UnitZ : Vector3.UnitY;
        var transform = new LocalTransform(position, Rotations.Look(forward, inward));
        foreach (var effect in effects.Data ?? [])
            commands.Create(
                new ImpactEffectCreateRequest
                {
                    Target = level,
                    Start = World.Singleton<NetworkTime>().ServerTick,
                    EffectPresetId = effect.HitEffect.PresetId,
                    Position = transform.TransformPoint(effect.HitEffect.PositionOffset),
                    Rotation = transform.Rotation * Euler.Xyz(effect.HitEffect.Rotation),
                }
            );
    }
}
