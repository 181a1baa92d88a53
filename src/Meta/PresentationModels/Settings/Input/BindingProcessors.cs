using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>Named like the processors in a binding's text.</summary>
public enum PreprocessorType
{
    ScaleVector2,
    StickDeadzone,
    InvertVector2,
    Scale,
}

/// <summary>Reads and rewrites one processor in a text such as "InvertVector2(invertX=false,invertY=false),ScaleVector2(x=7,y=7)".</summary>
public static class BindingProcessors
{
    /// <summary>Its first argument as the binding was authored; true counts as 1.</summary>
    public static float Authored(this InputBinding binding, PreprocessorType type)
    {
        var argument = Regex.Match(binding.Processors, $@"\b{type}\(\w+=([^,)]*)");
        if (!argument.Success)
            throw new InvalidOperationException($"Could not find preprocessor {type} for path {binding.Path}");
        var text = argument.Groups[1].Value;
        return bool.TryParse(text, out var isOn)
            ? Convert.ToSingle(isOn)
            : float.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <summary>Acts at once. The other processors keep their text and their order.</summary>
    public static void SetPreprocessorParams(
        this InputBinding binding,
        PreprocessorType type,
        FormattableString arguments
    ) =>
        binding.OverrideProcessors = Regex.Replace(
            binding.EffectiveProcessors,
            $@"\b{type}\(.*?\)",
            $"{type}({FormattableString.Invariant(arguments)})"
        );

    public static InputBinding BindingAt(this InputAction action, string path) =>
        action.Bindings.First(binding => binding.Path == path);
}
