using Engine.Rendering;
using Engine.Scenes.Authored;

namespace Pexa.Common.LocoStateMachine.Authoring;

/// <summary>Collects everything that is enabled and disabled together with a view slot.</summary>
static class SlotContents
{
    public static void Gather(AuthoredObject machine, int slot, AuthoredObject held)
    {
        var world = machine.World;
        if (held.Members.Contains(machine.Entity))
        {
            // The machine's own entity must never be disabled, because then nothing could enable it again.
            MoveMeshOut(machine);
            AddShapes(machine, slot, machine.Entity, held);
        }
        if (held.Carrier is { } carrier)
            AddShapes(machine, slot, carrier.Entity, held);

        // Static scenery is merged, and each switch would merge the whole level again.
        foreach (var member in held.Members.Where(world.Has<StaticRendering>))
            world.Remove<StaticRendering>(member);

        var members = world.AddBuffer<SlotMember>(machine.Entity);
        foreach (var member in held.Members)
            if (member != machine.Entity)
                members.Add(new SlotMember(slot, member));
    }

    static void MoveMeshOut(AuthoredObject machine)
    {
        var world = machine.World;
        if (!world.TryGet(machine.Entity, out RenderMesh mesh))
            return;
        world.Remove<RenderMesh>(machine.Entity);
        world.Add(machine.NewEntity(machine.Transform), mesh);
    }

    static void AddShapes(AuthoredObject machine, int slot, Entity body, AuthoredObject held)
    {
        var world = machine.World;
        if (!world.TryGet(body, out PhysicsCollider collider) || collider.Value == null)
            return;
        var shapes = machine.AddBuffer<SlotShape>();
        var pairs = world.TryBuffer<ColliderKeyEntityPair>(body);
        ColliderKeyEntityPair[] parts = pairs.IsEmpty ? [new(ColliderKey.Empty, body)] : [.. pairs.Span];
        foreach (var part in parts)
            if (held.Members.Contains(part.Entity))
                shapes.Add(
                    new SlotShape(slot, body, part.Key, collider.Value.Part(part.Key).Material.CollisionResponse)
                );
    }
}
