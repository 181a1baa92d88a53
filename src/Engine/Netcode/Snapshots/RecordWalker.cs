namespace Engine.Netcode;

/// <summary>Goes through the record of an entity, component by component.</summary>
ref struct RecordWalker(Protocol protocol, ReadOnlySpan<int> record)
{
    TypeSet.Enumerator types = RecordHead.Of(record).Types.GetEnumerator();
    ReadOnlySpan<int> rest = record[RecordHead.Words..];

    public ReplicatedType Type { get; private set; } = null!;

    /// <summary>1 or 0; 0 for a component without a switch.</summary>
    public int IsOn { get; private set; }

    /// <summary>1 for a component.</summary>
    public int Length { get; private set; }

    /// <summary>Of all elements.</summary>
    public ReadOnlySpan<int> Words { get; private set; }

    public readonly ReadOnlySpan<int> this[int element] => Words.Slice(element * Type.Layout.Words, Type.Layout.Words);

    public bool MoveNext()
    {
        if (!types.MoveNext())
            return false;

        Type = protocol.Types[types.Current];
        var at = 0;
        IsOn = Type.Component.IsEnableable ? rest[at++] : 0;
        Length = Type.IsBuffer ? rest[at++] : 1;
        Words = rest.Slice(at, Length * Type.Layout.Words);
        rest = rest[(at + Words.Length)..];
        return true;
    }
}
