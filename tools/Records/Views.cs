namespace Pexa.Tools.Records;

/// <summary>Writes one view type a record.</summary>
static class Views
{
    public static IEnumerable<string> Of(List<Record> records) => records.Select(View);

    static string View(Record record)
    {
        var name = record.Name;
        var members = string.Join("\n    ", record.Fields.SelectMany(Members));
        return $$"""

            public readonly partial struct {{name}}(int position, ByteBuffer buffer) : IRecord<{{name}}>
            {
                readonly int bb_pos = position;
                readonly ByteBuffer bb = buffer;

                {{members}}

                public ByteBuffer ByteBuffer => bb;
                /// <summary>False for the view that a search gives when it finds nothing.</summary>
                public bool Exists => bb != null;
                public static int SizeOf() => {{record.Size}};
                public static {{name}} At(int position, ByteBuffer buffer) => new(position, buffer);
                /// <summary>All zero, in a buffer of its own. That is not the empty form, in which free slots hold
                /// -1.</summary>
                public static {{name}} CreateDefault() => new(0, new ByteBuffer(SizeOf()));
                public void MutateDefault() => bb.Slice(bb_pos, SizeOf()).Clear();
                public void CopyTo({{name}} other) => bb.CopyTo(bb_pos, other.bb, other.bb_pos, SizeOf());
                public bool Equals({{name}} other) => bb.SegmentsEquals(bb_pos, other.bb, other.bb_pos, SizeOf());
                public override bool Equals(object? other) => other is {{name}} view && Equals(view);
                public override int GetHashCode() => throw new NotSupportedException("A view of a record is no key.");
                public static bool operator ==({{name}} left, {{name}} right) => left.Equals(right);
                public static bool operator !=({{name}} left, {{name}} right) => !left.Equals(right);
            }
            """;
    }

    static IEnumerable<string> Members(Field field)
    {
        var name = field.Name;
        var type = field.Type.Name;
        var place = $"bb_pos + {field.Offset}";
        if (field.Comment != "")
            yield return $"/// <summary>{field.Comment}</summary>";

        if (field.Kind == Kind.Record)
        {
            yield return $"public {type} {name} => new({place}, bb);";
            yield break;
        }
        if (!field.IsList)
        {
            // A reference and no setter, so that it can be written through a chain of views.
            yield return $"public ref {type} {name} => ref bb.At<{type}>({place});";
            yield return $"public void Mutate{name}({type} value) => {name} = value;";
            yield break;
        }

        var list = field.Kind == Kind.Records ? "RecordList" : "ScalarList";
        yield return $"public {list}<{type}> {name}List => new({place}, bb, {field.Count});";
        yield return $"public {type} {name}(int j) => {name}List[j];";
        yield return $"public int {name}Length => {field.Count};";
        if (field.Kind != Kind.Records)
            yield return $"public void Mutate{name}(int j, {type} value) => {name}List[j] = value;";
        if (field.Kind == Kind.Text)
            yield return $"public string {name}Text => {name}List.ToText();";
    }
}
