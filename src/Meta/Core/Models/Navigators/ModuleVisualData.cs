namespace Pexa.Meta.Models.Navigators;

public enum ModuleVisualDataType
{
    StateSwitcher,
    Custom,
}

/// <summary>The background of a menu screen: a named state, and for custom backgrounds a picture and a
/// gradient.</summary>
public readonly record struct ModuleVisualData(
    ModuleVisualDataType Type,
    string? BackgroundSprite,
    Gradient? Gradient,
    string State
)
{
    public static ModuleVisualData StateSwitcher(string state) =>
        new(ModuleVisualDataType.StateSwitcher, null, null, state);

    public static ModuleVisualData Custom(string state, string? backgroundSprite, Gradient? gradient) =>
        new(ModuleVisualDataType.Custom, backgroundSprite, gradient, state);
}
