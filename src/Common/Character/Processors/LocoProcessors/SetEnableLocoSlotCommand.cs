namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Asks for one of the character's view slots to be switched.</summary>
public struct SetEnableLocoSlotCommand : IBufferElement
{
    public uint SlotHash;
    public bool Enable;
    public bool AlignWithCharacterVelocityVector;
}
