namespace Engine.Netcode;

/// <summary>Marks a component or buffer element that is sent from the server to the clients, and restored before ticks
/// are replayed. If fields of the type are marked as well, only these are sent; otherwise all are. Whether the
/// component is switched on is sent too.</summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SyncAttribute : Attribute
{
    /// <summary>For a float that is sent as a whole number: the number of steps per unit. 0 sends the float
    /// itself.</summary>
    public int Quantization { get; set; }

    /// <summary>For a float that is sent as a whole number: when true, positive infinity stays infinite, instead of
    /// becoming the lowest number.</summary>
    public bool MayBeInfinite { get; set; }

    /// <summary>When true, the field is declared as replicated, but not sent.</summary>
    public bool Off { get; set; }
}

/// <summary>Marks a component or buffer element that lasts longer than a tick, but isn't sent completely. Before a
/// replay, a client restores the value that it had itself at that tick, and then overwrites the fields that the server
/// has sent. Don't use it for types in which the presentation stores something.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class RollsBackAttribute : Attribute
{
    /// <summary>Number of ticks that a client may go back.</summary>
    public const int Ticks = 64;
}
