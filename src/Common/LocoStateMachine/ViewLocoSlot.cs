using System.Numerics;
using Engine.Entities;
using Pexa.Common.Enums;
using Kestro.QuibGF.State.Utils;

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
}

/// <summary>Names a view slot in the preset of an action.</summary>
public readonly struct LocoViewSlot(string name)
{
    public readonly FixedString32 Name = name;

    /// <summary>Of the whole name, also where <see cref="Name"/> had to be cut.</summary>
    public readonly uint Hash = SimStateStringUtils.ComputeHash(name);
}
