namespace Engine.Netcode;

/// <summary>Reads the record of an entity, component by component.</summary>
ref struct RecordWalker(Protocol protocol, ReadOnlySpan<int> record)
{
    TypeSet.Enumerator types = RecordHead.Of(record).Types.GetEnumerator();
    ReadOnlySpan<int> rest = record[RecordHead.Words..];

    public ReplicatedType Type { get; private set; } = null!;

    /// <summary>1 if the component is switched on, otherwise 0. Also 0 for components that can't be switched
    /// off.</summary>
    public int IsOn { get; private set; }

    /// <summary>Number of elements of a buffer; 1 for a component.</summary>
    public int Length { get; private set; }

    /// <summary>The words of all elements together.</summary>
    public ReadOnlySpan<int> Words { get; private set; }

    public readonly ReadOnlySpan<int> this[int element] => Words.Slice(element * Type.Layout.Words, Type.Layout.Words);

    public bool MoveNext()
    {
        if (!types.MoveNext())
            return false;

        Type = protocol.Types[types.Current];
        var offset = 0;
        IsOn = Type.Component.IsEnableable ? rest[offset++] : 0;
        Length = Type.IsBuffer ? rest[offset++] : 1;
        Words = rest.Slice(offset, Length * Type.Layout.Words);
        rest = rest[(offset + Words.Length)..];
        return true;
    }
}
