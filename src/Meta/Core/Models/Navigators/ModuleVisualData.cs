namespace Pexa.Meta.Models.Navigators;

public enum ModuleVisualDataType
{
    StateSwitcher,
    Custom,
}

/// <summary>The backdrop of a module: a named state, and for a custom one its own picture and gradient.</summary>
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
