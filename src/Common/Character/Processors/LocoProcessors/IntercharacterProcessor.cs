/*
 * Looks for other characters in a small sphere around the capsule's centre and sums the offsets
 * from their bodies to this character. Push turns that sum into a velocity of fixed speed, so more
 * neighbours change the direction but not the strength. The push is added in each tick in which
 * the overlap lasts.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Pushes overlapping characters apart.</summary>
[AfterLocoProcessor(typeof(LocomotionProcessor))]
[BeforeLocoProcessor(typeof(AirControlProcessor))]
public readonly struct IntercharacterProcessor : ILocoPersistentProcessor
{
    const float Radius = 0.25f,
        PushSpeed = 0.7f,
        Epsilon = 1.1920929e-7f;
    static readonly CollisionFilter Characters = new(uint.MaxValue, 1 << 8);

    public static void Update(CharacterAspect character, in WorldContext world)
    {
        if (character.StateMachine.IsEnabled(LocoFeatureMask.DisableCollisions))
            return;
        ref readonly var transform = ref character.Transform;
        var hits = HitLists.Overlaps;
        if (
            !world.PhysicsWorld.OverlapSphere(
                transform.Position + character.Capsule.Center,
                Radius,
                Characters,
                hits,
                QueryInteraction.IgnoreTriggers
            )
        )
            return;

        var away = Vector3.Zero;
        var others = false;
        foreach (var hit in hits)
        {
            // The character's own body can be among the hits. Counted as another, it would give a
            // sum near zero, and a character standing alone would be pushed forward.
            if (hit.Entity == character.Entity)
                continue;
            others = true;
            away += transform.Position - world.PhysicsWorld.Body(hit.RigidBodyIndex).WorldFromBody.pos;
        }
        if (others)
            character.KinematicAndDynamicMovementData.DynamicVelocity += Push(away, transform.Forward);
    }

    /// <summary>The push away from the other characters, at most 45 degrees up or down. A character at exactly the same
    /// position as another is pushed forward.</summary>
    public static Vector3 Push(Vector3 away, Vector3 forward)
    {
        if (MathF.Abs(away.X) < Epsilon && MathF.Abs(away.Y) < Epsilon && MathF.Abs(away.Z) < Epsilon)
            away = forward;
        var flat = away.X * away.X + away.Z * away.Z;
        // Someone straight above or below gives no horizontal direction to escape in, so there is
        // no push.
        if (flat < Epsilon)
            return Vector3.Zero;
        // For (3, 10, 4) the horizontal length is 5, so Y is cut from 10 to 5 and keeps its sign.
        // The result is then scaled to PushSpeed.
        if (away.Y * away.Y > flat)
            away.Y = MathF.CopySign(MathF.Sqrt(flat), away.Y);
        return away.NormalizeOrZero() * PushSpeed;
    }
}
