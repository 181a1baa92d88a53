/*
 * Moves characters after physics and then derives two results from the move. For each character,
 * UpdateLocomotion comes first, DetectWallHit then reads the character's contacts, and CheckDeath
 * looks at its health. The three share nothing but the character's own components and the tick's
 * WorldContext.
 */
using Engine.Character;
using Pexa.Utils;

namespace Pexa.Common.Gameplay.Character;

/// <summary>Moves each character by one tick, and records whether the character ran into a wall or died.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<PhysicsGroup>]
[After<AfterFrameDataSystemEcb>]
public sealed class CharacterLocomotionSystem : SystemBase
{
    /// <summary>
    /// One context serves all characters and is kept between ticks, so it must be refreshed before
    /// the first of them moves.
    /// </summary>
    CharacterUpdateContext _context = null!;
    Query _characters = null!;

    protected override void OnCreate()
    {
        _context = new CharacterUpdateContext(World);
        _characters = Query().All(CharacterAspect.Types).All<CharacterControlSettings, IsDead, Input.Input, Simulate>();
        Require<WorldContext>();
        Require(_characters, "a character");
    }

    protected override void OnUpdate()
    {
        _context.Refresh();
        ref readonly var world = ref World.Singleton<WorldContext>();
        foreach (var row in _characters)
        {
            var character = new CharacterAspect(row);
            ref readonly var steps = ref row.Get<CharacterControlSettings>().StepAndSlope;
            character.UpdateLocomotion(_context, world, steps);
            DetectWallHit(character, steps.MaxDownwardSlopeChangeAngle);
            CheckDeath(
                character.Health,
                ref row.Get<IsDead>(),
                row.Buffer<Input.Input>(),
                world.CurrentTick,
                World.HasAuthority
            );
        }
    }

    /// <summary>Records the last contact with a surface that is steeper than `limit` degrees.</summary>
    static void DetectWallHit(CharacterAspect character, float limit)
    {
        // There is no early exit, so a later steep contact overwrites an earlier one. Without a
        // steep contact, the component keeps its earlier values.
        foreach (ref readonly var hit in character.CharacterHits.Span)
        {
            // Written as a negation so that an angle that is NaN is skipped too. With a limit of
            // 60, a floor at 0 degrees is passed over and a wall at 90 is recorded.
            if (!(MathHelper.Angle(Vector3.UnitY, hit.Normal) > limit))
                continue;
            ref var wall = ref character.WallHitComponent;
            wall.Normal = hit.Normal.Horizontal();
            // The forward direction is reversed so that running straight into a wall gives 0
            // degrees.
            wall.HitAngle = RotationAngleHelper.YawBetween(-character.Transform.Forward, wall.Normal);
        }
    }

    /// <summary>Records the time of a death, once. Only a world with authority confirms the death.</summary>
    public static void CheckDeath(
        in Health health,
        ref IsDead dead,
        DynamicBuffer<Input.Input> commands,
        NetworkTick now,
        bool hasAuthority
    )
    {
        // A valid DeathTime marks a death that was already recorded. Nothing here resets it, so a
        // later death is counted only if DeathTime has been made invalid in between.
        if (health.IsDead)
        {
            if (dead.DeathTime.IsValid)
                return;
            // Drops the commands still buffered at the moment of death.
            commands.Clear();
            dead.DeathTime = now;
            dead.DeathCounter++;
        }
        // Reached in the tick of the death and while the character lives, so it also takes the
        // confirmation back once health is restored.
        if (hasAuthority)
            dead.Confirmed = health.IsDead;
    }
}
