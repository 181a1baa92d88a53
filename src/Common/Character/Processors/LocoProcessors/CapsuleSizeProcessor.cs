namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Some states are low: in them the character fits under things. It stays low until there is room to stand up.</summary>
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
        // Slimmer than the character, so that neither the floor nor a wall beside it counts.
        ref readonly var info = ref character.ColliderInfo;
        ref readonly var place = ref character.Transform;
        var middle = (info.Collider.Vertex0 + info.Collider.Vertex1) / 2;
        var head = Vector3.Max(info.Collider.Vertex0, info.Collider.Vertex1);
        return !world.PhysicsWorld.OverlapCapsule(
            place.TransformPoint(middle),
            place.TransformPoint(head),
            info.Collider.Radius * 0.9f,
            info.Filter,
            QueryInteraction.IgnoreTriggers
        );
    }
}
