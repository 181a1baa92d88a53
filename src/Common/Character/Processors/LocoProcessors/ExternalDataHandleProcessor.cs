/*
 * Moves the pushes gathered in ExternalMovementDataComponent into the dynamic velocity and then
 * empties the component, so whoever wants to hold the character still must set DisableMovement
 * again for each tick.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Applies the pushes that the character received in this tick.</summary>
[AfterLocoProcessor(typeof(DisableDynamicMovementProcessor))]
public readonly struct ExternalDataHandleProcessor : ILocoPersistentProcessor
{
    public static void Update(CharacterAspect character, in WorldContext world)
    {
        ref var external = ref character.ExternalMovementDataComponent;
        ref var velocity = ref character.KinematicAndDynamicMovementData.DynamicVelocity;
        // This also wipes what earlier processors added in this tick, such as gravity, and the
        // gathered pushes are dropped, not postponed.
        if (external.DisableMovement)
            velocity = default;
        else
        {
            var push = external.ExternalVelocity + external.ExternalAcceleration * world.DT;
            if (push.Y > 0)
                character.CharacterBody.Unground();
            velocity += push;
        }
        external = default;
    }
}

/// <summary>Empty processor in which to try things out.</summary>
[AfterLocoProcessor(typeof(LocomotionProcessor))]
public readonly struct TestPersistentProcessor : ILocoPersistentProcessor
{
    public static void Update(CharacterAspect character, in WorldContext world) { }
}
