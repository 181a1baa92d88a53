/*
 * Adds one tick's gravity to the dynamic velocity of a character off the ground, before
 * ExternalDataHandleProcessor may zero it.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

public readonly struct GravityProcessor : ILocoPersistentProcessor
{
    public static void Update(CharacterAspect character, in WorldContext world)
    {
        if (!character.CharacterBody.IsGrounded)
            character.KinematicAndDynamicMovementData.DynamicVelocity += world.Gravity * world.DT;
    }
}
