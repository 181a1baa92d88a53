namespace Pexa.Meta.Models.Profile;

/// <summary>A gradient in the form in which the rules describe it.</summary>
/// <param name="GradientType">The number that the rules give to the gradient's shape.</param>
/// <param name="AlphaKeys">The changes of opacity; may be empty.</param>
public sealed record Gradient(
    int GradientType,
    Engine.UI.Gradient.ColorKey[] Colors,
    Engine.UI.Gradient.AlphaKey[] AlphaKeys
);
