using Engine.Rendering;
using Engine.Scenes.Authored;

namespace Pexa.Common.LocoStateMachine.Authoring;

/// <summary>Finds all that goes and comes when a machine switches the slot that holds an object.</summary>
static class SlotContents
{
    public static void Gather(AuthoredObject machine, int slot, AuthoredObject held)
    {
        var world = machine.World;
        if (held.Members.Contains(machine.Entity))
        {
            // The machine's entity is never switched off, or nothing would switch it on again.
            MovePictureOut(machine);
            AddShapes(machine, slot, machine.Entity, held);
        }
        if (held.Carrier is { } carrier)
            AddShapes(machine, slot, carrier.Entity, held);

        // Or each switch would have the whole level merged anew.
        foreach (var member in held.Members.Where(world.Has<StaticRendering>))
            world.Remove<StaticRendering>(member);

        var members = world.AddBuffer<SlotMember>(machine.Entity);
        foreach (var member in held.Members)
            if (member != machine.Entity)
                members.Add(new SlotMember(slot, member));
    }

    static void MovePictureOut(AuthoredObject machine)
    {
        var world = machine.World;
        if (!world.TryGet(machine.Entity, out RenderMesh picture))
            return;
        world.Remove<RenderMesh>(machine.Entity);
        world.Add(machine.NewEntity(machine.Place), picture);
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
