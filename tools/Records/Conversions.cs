namespace Pexa.Tools.Records;

/// <summary>Writes the code that turns a message into a record, and back. Fields are matched by name, so the compiler
/// finds a field that the message lacks.</summary>
static class Conversions
{
    public static IEnumerable<string> FromMessages(List<Record> records) =>
        Class("PlayerConverter", records.SelectMany(Fillers));

    public static IEnumerable<string> ToMessages(List<Record> records) =>
        Class("DtoConverter", records.Where(record => record.Message != null).SelectMany(ToDto));

    static IEnumerable<string> Fillers(Record record)
    {
        var name = record.Name;
        var lines = Method($"void FillEmpty{name}({name} fb)", record.Fields.Select(Empty)).ToList();
        if (record.Message != null)
        {
            string[] body = [$"if (dto == null) {{ FillEmpty{name}(fb); return; }}", .. record.Fields.Select(Fill)];
            lines.AddRange(Method($"void Fill{name}({name} fb, {record.Message}? dto)", body));
        }
        foreach (var list in record.Fields.Where(field => field.IsList))
        {
            lines.Add($"public static void FillEmpty{list.Name}({name} fb) => Fill{list.Name}(fb, null);");
            if (!list.ByHand)
                lines.Add(ListFiller(record, list));
        }
        return lines;
    }

    static string Empty(Field field) =>
        field switch
        {
            { IsList: true } => $"FillEmpty{field.Name}(fb);",
            { Kind: Kind.Record } => $"FillEmpty{field.Type.Name}(fb.{field.Name});",
            _ => $"fb.{field.Name} = {field.Type.Empty};",
        };

    static string Fill(Field field) =>
        field switch
        {
            { IsList: true } or { ByHand: true } => $"Fill{field.Name}(fb, dto.{field.Name});",
            { Kind: Kind.Record } => $"Fill{field.Type.Name}(fb.{field.Name}, dto.{field.Name});",
            { Kind: Kind.Enum } => $"fb.{field.Name} = ({field.Type.Name})dto.{field.Name};",
            _ => $"fb.{field.Name} = dto.{field.Name};",
        };

    static string ListFiller(Record record, Field list)
    {
        var source = list.Kind switch
        {
            Kind.Text => "string",
            Kind.Bits => "Google.Protobuf.ByteString",
            Kind.Ints => "IReadOnlyList<int>",
            _ => $"IReadOnlyList<{list.Type.Message}?>",
        };
        var element = list.Kind == Kind.Records ? $", Fill{list.Type.Name}" : "";
        return $"public static void Fill{list.Name}({record.Name} fb, {source}? dto) => "
            + $"FillList(fb.{list.Name}List, dto, \"{list.Name}\"{element});";
    }

    static IEnumerable<string> ToDto(Record record) =>
        Method(
            $"{record.Message} ToDto(this {record.Name} fb)",
            [$"var dto = new {record.Message}();", .. record.Fields.Select(Copy), "return dto;"]
        );

    static string Copy(Field field)
    {
        var name = field.Name;
        return field.Kind switch
        {
            _ when field.ByHand => $"Copy{name}(fb, dto);",
            Kind.Scalar => $"dto.{name} = fb.{name};",
            Kind.Enum => $"dto.{name} = ({field.Type.Message})fb.{name};",
            Kind.Record => $"dto.{name} = ToDto(fb.{name});",
            Kind.Text => $"dto.{name} = fb.{name}Text;",
            Kind.Bits => $"dto.{name} = Google.Protobuf.ByteString.CopyFrom(fb.{name}List.Span);",
            Kind.Ints => $"foreach (var slot in fb.{name}List) if (!slot.IsEmpty()) dto.{name}.Add(slot);",
            _ => $"foreach (var slot in fb.{name}List) if (!slot.IsEmpty()) dto.{name}.Add(ToDto(slot));",
        };
    }

    static IEnumerable<string> Class(string name, IEnumerable<string> body) =>
        Block($"public static partial class {name}", body);

    static IEnumerable<string> Method(string head, IEnumerable<string> body) => Block($"public static {head}", body);

    static IEnumerable<string> Block(string head, IEnumerable<string> body) =>
        [head, "{", .. body.Select(line => "    " + line), "}"];
}
