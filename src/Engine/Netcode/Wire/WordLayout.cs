using System.Numerics;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using Engine.Entities;

namespace Engine.Netcode;

public enum FieldKind
{
    Bool,
    Byte,
    SByte,
    UShort,
    Short,
    Int,
    Long,
    Float,
    Quantized,
    Entity,
    Text,
}

/// <summary>A field of a struct in the form in which it is sent. A vector, a rotation or an entity is a single field of
/// several words, which are only sent together.</summary>
/// <param name="Offset">Number of bytes from the start of the struct in memory.</param>
/// <param name="Word">Index of the field's first word in the record.</param>
/// <param name="Factor">For a float that is sent as a whole number: the number of steps per unit.</param>
/// <param name="Capacity">The number of bytes that a text can hold.</param>
public sealed record WordField(
    string Name,
    FieldKind Kind,
    int Offset,
    int Word,
    int Words,
    int Factor = 0,
    int Capacity = 0
)
{
    public bool IsRotation { get; init; }
    public bool MayBeInfinite { get; init; }

    /// <summary>True for floats of a command, which are rounded where the input is read.</summary>
    public bool IsRounded { get; init; }
}

/// <summary>Describes a struct as a row of 32-bit words. Its plain fields come first, in the order of their
/// declaration, and then its properties. Inner structs are replaced by their fields. Copying, comparing and packing are
/// loops over this list.</summary>
public sealed partial class WordLayout
{
    const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    readonly List<WordField> found = [];
    readonly WordField[] fields;

    public WordLayout(Type type)
    {
        Type = type;
        AddMembers(type, "", 0, new SyncAttribute());
        fields = [.. found];
    }

    public Type Type { get; }
    public int Words { get; private set; }
    public IReadOnlyList<WordField> Fields => fields;

    /// <summary>Everything that two programs must agree on to read each other's records.</summary>
    public override string ToString() =>
        $"{Type.FullName}({string.Join(' ', fields.Select(field => $"{field.Name}:{field.Kind}:{field.Words}:{field.Factor}"))})";

    void AddMembers(Type type, string prefix, int offset, SyncAttribute outer)
    {
        var members = type.GetFields(Members)
            .Select(field => (field, property: PropertyOf(field)))
            .OrderBy(member => member.property != null)
            .ThenBy(member => member.field.MetadataToken)
            .Select(member => (member.field, declared: (MemberInfo?)member.property ?? member.field))
            .Select(member =>
                (member.field, member.declared.Name, sync: member.declared.GetCustomAttribute<SyncAttribute>())
            )
            .ToArray();
        var takesAll = members.All(member => member.sync == null);

        foreach (var (field, name, sync) in members)
            if (takesAll || sync is { Off: false })
                Add(field.FieldType, prefix + name, offset + OffsetOf(field), sync ?? outer);
    }

    void Add(Type type, string name, int offset, SyncAttribute sync)
    {
        if (KindOf(type.IsEnum ? type.GetEnumUnderlyingType() : type) is { } kind)
            Add(new WordField(name, kind, offset, Words, kind is FieldKind.Long or FieldKind.Entity ? 2 : 1));
        else if (FloatsOf(type) is > 0 and var floats)
            Add(
                new WordField(
                    name,
                    sync.Quantization > 0 ? FieldKind.Quantized : FieldKind.Float,
                    offset,
                    Words,
                    floats,
                    sync.Quantization
                )
                {
                    IsRotation = type == typeof(Quaternion),
                    MayBeInfinite = sync.MayBeInfinite,
                    IsRounded = sync.Quantization == 0 && typeof(ICommand).IsAssignableFrom(Type),
                }
            );
        else if (TextWords.CapacityOf(type) is > 0 and var capacity)
            Add(new WordField(name, FieldKind.Text, offset, Words, (capacity + 3) / 4, Capacity: capacity));
        else if (type == typeof(Hash128))
            AddHash(name, offset);
        else if (type.GetCustomAttribute<InlineArrayAttribute>() is { } array)
            AddArray(type.GetFields(Members)[0].FieldType, array.Length, name, offset, sync);
        else if (type is { IsValueType: true, IsPrimitive: false })
            AddMembers(type, name + ".", offset, sync);
        else
            throw new InvalidOperationException($"{Type.Name}.{name} is a {type.Name}, which can't travel.");
    }

    void Add(WordField field)
    {
        found.Add(field);
        Words += field.Words;
    }

    /// <summary>Adds a hash as four fields of a word each, the highest word first.</summary>
    void AddHash(string name, int offset)
    {
        foreach (var (part, partOffset) in ((char, int)[])[('x', 4), ('y', 0), ('z', 12), ('w', 8)])
            Add(new WordField($"{name}.{part}", FieldKind.Int, offset + partOffset, Words, 1));
    }

    void AddArray(Type element, int length, string name, int offset, SyncAttribute sync)
    {
        for (var i = 0; i < length; i++)
            Add(element, $"{name}[{i}]", offset + i * RuntimeHelpers.SizeOf(element.TypeHandle), sync);
    }

    static FieldKind? KindOf(Type type) =>
        Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => FieldKind.Bool,
            TypeCode.Byte => FieldKind.Byte,
            TypeCode.SByte => FieldKind.SByte,
            TypeCode.UInt16 => FieldKind.UShort,
            TypeCode.Int16 => FieldKind.Short,
            TypeCode.Int32 or TypeCode.UInt32 => FieldKind.Int,
            TypeCode.Int64 or TypeCode.UInt64 => FieldKind.Long,
            _ when type == typeof(NetworkTick) => FieldKind.Int,
            _ when type == typeof(Entity) => FieldKind.Entity,
            _ => null,
        };

    static int FloatsOf(Type type) =>
        type == typeof(float) ? 1
        : type == typeof(Vector2) ? 2
        : type == typeof(Vector3) ? 3
        : type == typeof(Vector4) || type == typeof(Quaternion) ? 4
        : 0;

    static PropertyInfo? PropertyOf(FieldInfo field) =>
        field.Name.EndsWith("k__BackingField", StringComparison.Ordinal)
            ? field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')], Members)
            : null;

    /// <summary>The offset at which the runtime stores a field. The offsets for native calls can differ, for example
    /// after a bool.</summary>
    static int OffsetOf(FieldInfo field)
    {
        var method = new DynamicMethod(nameof(OffsetOf), typeof(int), [], field.DeclaringType!.Module, true);
        var code = method.GetILGenerator();
        var value = code.DeclareLocal(field.DeclaringType);
        code.Emit(OpCodes.Ldloca, value);
        code.Emit(OpCodes.Ldflda, field);
        code.Emit(OpCodes.Ldloca, value);
        code.Emit(OpCodes.Sub);
        code.Emit(OpCodes.Conv_I4);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<Func<int>>()();
    }
}
