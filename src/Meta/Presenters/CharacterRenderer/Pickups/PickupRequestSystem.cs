/*
 * Turns rotate, set and destroy requests into changes of one slot entity, which the PickupData
 * singleton refers to. OnCreate makes that singleton without a slot; Set creates the slot on
 * demand, and Remove destroys it. Set only records what to show, in PickupSkinData, and leaves the
 * loading to other systems.
 */
using Engine.Maths;
using Engine.Transforms;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Applies the requests of <see cref="CharacterRenderer"/> to the only pickup slot: first rotations, then new
/// pickups, then removals.
/// </summary>
[InGroup<PickupRendererUpdateGroup>]
[After<CreateMetaPickupSystem>]
public sealed class PickupRequestSystem : SystemBase
{
    protected override void OnCreate() => World.Create(new PickupData());

    protected override void OnUpdate()
    {
        World.Consume<RotatePickupRequest>(Rotate);
        World.Consume<SetPickupRequest>(Set);
        // Since removals come last, a set and a destroy in the same update leave no slot.
        World.Consume<DestroyPickupRequest>(Remove);
    }

    static void Rotate(World world, RotatePickupRequest request)
    {
        if (!world.TrySingleton(out PickupViewData view) || !world.Exists(view.Pickup))
            return;
        ref var transform = ref world.Get<LocalTransform>(view.Pickup);

        // Multiplying from the left applies the new turn last, so it is about the vertical axis
        // even if the pickup is tilted.
        transform.Rotation = Rotations.AboutUp(request.Angle) * transform.Rotation;
    }

    static void Set(World world, SetPickupRequest request)
    {
        var slot = world.Singleton<PickupData>().Value;
        if (!world.Exists(slot))
        {
            slot = world.Create(new PickupViewData());
            world.Singleton<PickupData>().Value = slot;
        }
        world.Add(
            slot,
            new PickupSkinData(request.PickupId, request.SkinId, request.Scale, request.Position, request.Rotation)
        );
        world.Get<PickupViewData>(slot).Enabled = true;
    }

    static void Remove(World world, DestroyPickupRequest request)
    {
        if (world.Singleton<PickupData>().Value is var slot && world.Exists(slot))
            world.Destroy(slot);
    }
}
