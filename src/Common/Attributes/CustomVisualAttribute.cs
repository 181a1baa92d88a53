namespace Pexa.Common.Attributes;

public enum CustomVisualType
{
    Error,
    PIDVector3,
    HorVerVector2,
    HorVerVector2Int,
    MagnitudeVector3,
    RadiusHeight,
}

/// <summary>Says how the authoring tools draw a field.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class CustomVisualAttribute(CustomVisualType type) : Attribute
{
    public CustomVisualType Type { get; } = type;
}
