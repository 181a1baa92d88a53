using Newtonsoft.Json;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Generated;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Another choice of targets while certain items are held.</summary>
public struct TargetSelectionOverridePresetData
{
    public ItemType[] ItemTypes;

    /// <summary>Of the target-selection preset.</summary>
    [JsonConverter(typeof(NameHashJson))] public int Hash;
}
