using System.Numerics;
using Newtonsoft.Json;
using Pexa.Common.LocoStateMachine.Serialization;

namespace Pexa.Common.LocoStateMachine.Settings;

public struct AddVelocityPreset
{
    /// <summary>In the owner's own frame.</summary>
    public Vector3 Velocity;
}

public struct ColorFillPreset
{
    /// <summary>Hash of the fill's name.</summary>
    [JsonConverter(typeof(NameHashJson))] public int PresetId;
}
