namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Request to switch one of the character's view slots on or off.</summary>
public struct SetEnableLocoSlotCommand : IBufferElement
{
    public uint SlotHash;
    public bool Enable;
    public bool AlignWithCharacterVelocityVector;
}
