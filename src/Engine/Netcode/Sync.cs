namespace Engine.Netcode;

/// <summary>On a component or buffer element: it travels from server to clients, and is put back when a tick is replayed.
/// On a field of such a type: this field does. A type marked without any marked field sends all its fields. Of a component
/// that can be switched off, the switch travels too.</summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SyncAttribute : Attribute
{
    /// <summary>Steps a unit for a float that is sent as a whole number; 0 sends it as it is.</summary>
    public int Quantization { get; set; }

    /// <summary>For a quantized float: positive infinity arrives as itself, not as the lowest number.</summary>
    public bool MayBeInfinite { get; set; }

    /// <summary>Declared as replicated with sending switched off.</summary>
    public bool Off { get; set; }
}

/// <summary>On a component or buffer element that outlives a tick without travelling whole. Before a replay a client puts it back
/// to what it had itself at that tick; the fields that travel are written over that. Not for a type in which the presentation
/// keeps notes.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class RollsBackAttribute : Attribute;
