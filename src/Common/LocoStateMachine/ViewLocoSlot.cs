using Kestro.QuibGF.State.Utils;
using Newtonsoft.Json;

namespace Pexa.Common.LocoStateMachine;

/// <summary>Kind of the entity in a view slot.</summary>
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

/// <summary>An entity that a state machine can switch on and off: something visible, a collider, a platform or a
/// dispenser.</summary>
[JsonConverter(typeof(ViewLocoSlotJson))]
public struct ViewLocoSlot : IBufferElement
{
    public Entity Value;
    public SlotType Type;

    // Settings for a slot that follows a bone of the character.
    public bool UseBoneTransform;
    public PexaHumanBodyBones Bone;
    public Vector3 OffsetFromBonePos;
    public Quaternion OffsetFromBoneRot;

    /// <summary>Hash of the slot's name.</summary>
    public uint Hash;

    // HasFlag is not used, because it allocates memory in code that runs too rarely to be optimised.
    public readonly bool Is(SlotType kind) => (Type & kind) == kind;
}

/// <summary>Refers to a view slot by name, in the preset of an action.</summary>
public readonly struct LocoViewSlot(uint hash, string name = "")
{
    public readonly FixedString32 Name = name;

    /// <summary>Hash of the whole name, even if <see cref="Name"/> is too short for it.</summary>
    public readonly uint Hash = hash;

    public LocoViewSlot(string name)
        : this(SimStateStringUtils.ComputeHash(name), name) { }
}

public static class VisualSlotExtensions
{
    /// <summary>Sorts the slots into the order of the machine. For missing slots, it adds some without an
    /// entity.</summary>
    public static void Initialize(this DynamicBuffer<ViewLocoSlot> slots, LocoStateMachine machine)
    {
        foreach (var (hash, index) in machine.ViewSlotsKeyToIndexMap)
        {
            while (slots.Length <= index)
                slots.Add(default);
            if (slots[index].Hash == hash)
                continue;
            var other = index + 1;
            while (other < slots.Length && slots[other].Hash != hash)
                other++;
            if (other == slots.Length)
                slots.Add(new ViewLocoSlot { Hash = hash });
            (slots[index], slots[other]) = (slots[other], slots[index]);
        }
    }
}
