using Kestro.QuibGF.State.Utils;
using Newtonsoft.Json;

namespace Pexa.Common.LocoStateMachine;

/// <summary>What a slot's entity is.</summary>
[Flags]
public enum SlotType
{
    None = 0,
    Visual = 1,
    Effect = 2,
    MovingPlatform = 4,
    Collider = 8,
    TransformLink = 16,
    Dispenser = 32,
    DispenserManager = 64,
    SpecialObject = 128,
}

/// <summary>Another entity that a machine switches: what is seen, what collides, a platform, a dispenser.</summary>
[JsonConverter(typeof(ViewLocoSlotJson))]
public struct ViewLocoSlot : IBufferElement
{
    public Entity Value;
    public SlotType Type;

    // Follows a bone of the character.
    public bool UseBoneTransform;
    public PexaHumanBodyBones Bone;
    public Vector3 OffsetFromBonePos;
    public Quaternion OffsetFromBoneRot;

    /// <summary>Of the slot's name.</summary>
    public uint Hash;

    // Not HasFlag: that boxes in code which runs too seldom to be optimized.
    public readonly bool Is(SlotType kind) => (Type & kind) == kind;
}

/// <summary>Names a view slot in the preset of an action.</summary>
public readonly struct LocoViewSlot(uint hash, string name = "")
{
    public readonly FixedString32 Name = name;

    /// <summary>Of the whole name, also where <see cref="Name"/> had to be cut.</summary>
    public readonly uint Hash = hash;

    public LocoViewSlot(string name)
        : this(SimStateStringUtils.ComputeHash(name), name) { }
}

public static class VisualSlotExtensions
{
    /// <summary>Puts the slots into the machine's order, whatever order they were authored in. One that is missing is
    /// there without an entity.</summary>
    public static void Initialize(this DynamicBuffer<ViewLocoSlot> slots, LocoStateMachine machine)
    {
        foreach (var (hash, index) in machine.ViewSlotsKeyToIndexMap)
        {
            while (slots.Length <= index)
                slots.Add(default);
            if (slots[index].Hash == hash)
                continue;
            var place = index + 1;
            while (place < slots.Length && slots[place].Hash != hash)
                place++;
            if (place == slots.Length)
                slots.Add(new ViewLocoSlot { Hash = hash });
            (slots[index], slots[place]) = (slots[place], slots[index]);
        }
    }
}
