namespace Pexa.Common.Character;

/// <summary>The content of one view slot of a hero's state machine. The slot is off until a state, an action or an
/// attack switches it on.</summary>
public sealed class CharacterSlot
{
    /// <summary>Ribbon that is drawn behind the slot while the slot is on.</summary>
    public ItemRibbon Ribbon;

    /// <summary>Bone that the slot follows; if null, it follows the hero as a whole.</summary>
    public PexaHumanBodyBones? Bone;

    /// <summary>Offset of the slot: from the bone along the world's axes, or without a bone from the hero's
    /// feet.</summary>
    public Vector3 At;

    public static void AddAll(
        World world,
        Entity character,
        LocoStateMachine.LocoStateMachine machine,
        Dictionary<string, CharacterSlot> slots
    )
    {
        foreach (var (name, slot) in slots)
        {
            var hash = new LocoViewSlot(name).Hash;
            if (!machine.ViewSlotsKeyToIndexMap.ContainsKey(hash))
                throw new ContentException($"The hero has a slot '{name}', which its machine does not list.");
            slot.AddTo(world, character, hash);
        }
        world.Buffer<ViewLocoSlot>(character).Initialize(machine);
    }

    void AddTo(World world, Entity character, uint hash)
    {
        var entity = world.Create(LocalTransform.At(At));
        world.Add<LocalToWorld>(entity);
        world.Add(entity, new Parent(character));
        world.Add(entity, Ribbon);
        world.SetActive(entity, false);

        var linked = world.AddBuffer<LinkedEntity>(character);
        if (linked.IsEmpty)
            linked.Add(new LinkedEntity(character));
        linked.Add(new LinkedEntity(entity));
        world
            .Buffer<ViewLocoSlot>(character)
            .Add(
                new ViewLocoSlot
                {
                    Value = entity,
                    Hash = hash,
                    Type = SlotType.Effect,
                    UseBoneTransform = Bone != null,
                    Bone = Bone.GetValueOrDefault(),
                    OffsetFromBonePos = At,
                    OffsetFromBoneRot = Quaternion.Identity,
                }
            );
    }
}
