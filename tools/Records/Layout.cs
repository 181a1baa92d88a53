namespace Pexa.Tools.Records;

enum Kind
{
    Scalar,
    Enum,
    Record,
    Records,
    Ints,
    Text,
    Bits,
}

/// <summary>A type that a field can have.</summary>
/// <param name="Message">The protocol's type for it.</param>
/// <param name="Empty">What a scalar holds in an empty record.</param>
record FieldType(string Name, int Size, int Alignment, string? Message = null, string Empty = "default");

sealed record Record(string Name, int Size, int Alignment, string? Message, List<Field> Fields)
    : FieldType(Name, Size, Alignment, Message);

/// <param name="Type">Of the field, or of one element of a list.</param>
/// <param name="ByHand">The message holds it in another shape, so its conversion is not generated.</param>
sealed record Field(string Name, Kind Kind, FieldType Type, int Count, int Offset, bool ByHand, string Comment)
{
    public bool IsList => Kind is not (Kind.Scalar or Kind.Enum or Kind.Record);
    public int End => Offset + Type.Size * Count;
}

/// <summary>Reads a layout table and gives each field its offset: in the order written, each at a multiple of its
/// alignment.</summary>
sealed class Layout
{
    readonly List<Record> _records = [];
    readonly Dictionary<string, FieldType> _types = new()
    {
        ["bool"] = new("bool", 1, 1),
        ["int"] = new("int", 4, 4, Empty: "-1"),
        ["long"] = new("long", 8, 8, Empty: "-1"),
        ["double"] = new("double", 8, 8),
        ["count"] = new("int", 4, 4),
        ["text"] = new("ushort", 2, 2),
        ["bits"] = new("byte", 1, 1),
    };

    public static List<Record> Read(string path)
    {
        var layout = new Layout();
        foreach (var (index, line) in File.ReadLines(path).Index())
        {
            try
            {
                layout.Add(line);
            }
            catch (FormatException error)
            {
                throw new FormatException($"{path}({index + 1}): error LAYOUT: {error.Message}");
            }
        }
        return layout._records;
    }

    void Add(string line)
    {
        var halves = line.Split('#', 2, StringSplitOptions.TrimEntries);
        var comment = halves.Length > 1 ? halves[1] : "";
        switch (halves[0].Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            case []:
                break;
            case ["enum", var name, var message]:
                _types[name] = new FieldType(name, 4, 4, message);
                break;
            case ["record", var name, .. var message]:
                _records.Add(new Record(name, 0, 1, message.FirstOrDefault(), []));
                break;
            case [var name, var type] when _records.Count > 0:
                AddField(name, type, byHand: false, comment);
                break;
            case [var name, var type, "by-hand"] when _records.Count > 0:
                AddField(name, type, byHand: true, comment);
                break;
            default:
                throw new FormatException("This is neither an enum, nor a record, nor a field of one.");
        }
    }

    void AddField(string name, string typeText, bool byHand, string comment)
    {
        var parts = typeText.TrimEnd(']').Split('[');
        if (!_types.TryGetValue(parts[0], out var type))
            throw new FormatException($"'{parts[0]}' is not declared above.");
        var isList = parts.Length > 1;
        var kind = (type, isList) switch
        {
            (Record, false) => Kind.Record,
            (Record, true) => Kind.Records,
            ({ Message: not null }, false) => Kind.Enum,
            ({ Name: "ushort" }, true) => Kind.Text,
            ({ Name: "byte" }, true) => Kind.Bits,
            ({ Name: "int" }, true) => Kind.Ints,
            (_, false) => Kind.Scalar,
            _ => throw new FormatException($"There are no lists of '{parts[0]}'."),
        };

        var record = _records[^1];
        var offset = RoundUp(record.Fields.LastOrDefault()?.End ?? 0, type.Alignment);
        var field = new Field(name, kind, type, isList ? int.Parse(parts[1]) : 1, offset, byHand, comment);
        record.Fields.Add(field);

        var alignment = Math.Max(record.Alignment, type.Alignment);
        _records[^1] = record with { Size = RoundUp(field.End, alignment), Alignment = alignment };
        _types[record.Name] = _records[^1];
    }

    static int RoundUp(int value, int step) => (value + step - 1) / step * step;
}
