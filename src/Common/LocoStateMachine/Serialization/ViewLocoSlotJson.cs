/*
 * Turns the JSON of a view slot into a ViewLocoSlot by reading it as a Slot and copying the
 * fields, with the name reduced to its hash.
 */
using Newtonsoft.Json;

namespace Pexa.Common.LocoStateMachine.Serialization;

/// <summary>A view slot as templates define it: by its name, and with a rotation in degrees.</summary>
public struct Slot()
{
    public string Name = "";
    public Entity Value;
    public SlotType Type;
    public bool UseBoneTransform;
    public PexaHumanBodyBones Bone;
    public Vector3 OffsetFromBonePos;
    public Quaternion OffsetFromBoneRot = Quaternion.Identity;
}

sealed class ViewLocoSlotJson : JsonConverter<ViewLocoSlot>
{
    public override bool CanWrite => false;

    public override void WriteJson(JsonWriter writer, ViewLocoSlot value, JsonSerializer serializer) =>
        throw new NotSupportedException();

    public override ViewLocoSlot ReadJson(
        JsonReader reader,
        Type type,
        ViewLocoSlot old,
        bool exists,
        JsonSerializer serializer
    )
    {
        // Goes through a separate type because ViewLocoSlot names this converter in its attribute,
        // so deserializing it here would call ReadJson again without end. A new field must be
        // added to Slot and to the copy below, or its JSON value is lost.
        var slot = serializer.Deserialize<Slot>(reader);
        return new ViewLocoSlot
        {
            Value = slot.Value,
            Type = slot.Type,
            UseBoneTransform = slot.UseBoneTransform,
            Bone = slot.Bone,
            OffsetFromBonePos = slot.OffsetFromBonePos,
            OffsetFromBoneRot = slot.OffsetFromBoneRot,
            Hash = new LocoViewSlot(slot.Name).Hash,
        };
    }
}
