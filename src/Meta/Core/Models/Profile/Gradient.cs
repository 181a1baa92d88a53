namespace Pexa.Meta.Models.Profile;

/// <summary>A gradient as the rules describe it.</summary>
/// <param name="GradientType">Its shape, as the rules number it.</param>
/// <param name="AlphaKeys">May be empty.</param>
public sealed record Gradient(
    int GradientType,
    Engine.UI.Gradient.ColorKey[] Colors,
    Engine.UI.Gradient.AlphaKey[] AlphaKeys
);
