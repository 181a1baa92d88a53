namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Lowers the character's capsule in low states such as a slide, so that the character fits under obstacles.
/// It stays low until there is room to stand up.</summary>
public readonly struct CapsuleSizeProcessor : ILocoPersistentProcessor
{
    public static void Update(CharacterAspect character, in WorldContext world)
    {
        ref var share = ref character.CharacterBodyProperties.HeightShare;
        if (character.StateMachine.IsEnabled(LocoFeatureMask.CapsuleSize))
            share = character.ColliderInfo.DuckedShare;
        else if (share < 1 && HasRoom(character, world))
            share = 1;
    }

    static bool HasRoom(CharacterAspect character, in WorldContext world)
    {
        // The probe is slimmer than the character, so that neither the floor nor a wall beside the character counts.
        ref readonly var info = ref character.ColliderInfo;
        ref readonly var transform = ref character.Transform;
        var middle = (info.Collider.Vertex0 + info.Collider.Vertex1) / 2;
        var head = Vector3.Max(info.Collider.Vertex0, info.Collider.Vertex1);
        return !world.PhysicsWorld.OverlapCapsule(
            transform.TransformPoint(middle),
            transform.TransformPoint(head),
            info.Collider.Radius * 0.9f,
            info.Filter,
            QueryInteraction.IgnoreTriggers
        );
    }
}
