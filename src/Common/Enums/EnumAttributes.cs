namespace Pexa.Common.Enums;

/// <summary>Tells the authoring tools to offer a field's values by name.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public class EnumPropertyAttribute : Attribute
{
    public Type? EnumType { get; }

    public EnumPropertyAttribute() { }

    public EnumPropertyAttribute(string typeName) => _ = typeName;

    public EnumPropertyAttribute(Type type) =>
        EnumType = type.IsEnum ? type : throw new InvalidOperationException($"{type} is not enum");
}

/// <summary>Marks a flags field that holds only one flag.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SingleFlagAttribute : Attribute;
