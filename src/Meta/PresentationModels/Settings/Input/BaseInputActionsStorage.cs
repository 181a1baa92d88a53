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

/// <param name="DefaultValue">Counts where the processor has no arguments, or none that can be read.</param>
/// <param name="Regex">Finds the processor and captures its arguments.</param>
public sealed record PreprocessorDefaultValue(Vector2 DefaultValue, Regex Regex);

/// <summary>Reads and rewrites single processors in a text such as "InvertVector2(invertX=false,invertY=false),ScaleVector2(x=7,y=7)".
/// What is written acts at once, and until it is reset.</summary>
public abstract class BaseInputActionsStorage
{
    const string BASE_PARAM_REGEX = @"\((.*?)\)";

    static readonly Dictionary<PreprocessorType, PreprocessorDefaultValue> PreprocessorDefaults = new()
    {
        [PreprocessorType.ScaleVector2] = Default(PreprocessorType.ScaleVector2, 1, 1),
        [PreprocessorType.StickDeadzone] = Default(PreprocessorType.StickDeadzone, 0.125f, 0.925f),
        [PreprocessorType.InvertVector2] = Default(PreprocessorType.InvertVector2, 0, 0),
        [PreprocessorType.Scale] = Default(PreprocessorType.Scale, 0.1f, 0.1f),
    };

    /// <param name="path">Of the binding; blank for any.</param>
    /// <returns>Both arguments; a single one twice, and true as 1.</returns>
    public Vector2 GetPreprocessorParams(InputAction action, string? path, PreprocessorType type)
    {
        if (Matching(action, path, type).FirstOrDefault() is not { } binding)
        {
            Log.Error($"Could not find preprocessor {type} for path {path}");
            return Vector2.Zero;
        }
        var (byDefault, pattern) = PreprocessorDefaults[type];
        var found = pattern.Match(binding.EffectiveProcessors);
        var arguments = found.Success ? found.Groups[1].Value.Split(',').Select(ToNumber).ToArray() : [];
        return arguments switch
        {
            [{ } single] when type == PreprocessorType.Scale => new(single),
            [{ } x, { } y] => new(x, y),
            _ => byDefault,
        };
    }

    /// <summary>The other processors keep their text and their order.</summary>
    public void SetPreprocessorParams(InputAction action, string? path, PreprocessorType type, string newValue)
    {
        if (Matching(action, path, type).FirstOrDefault() is { } binding)
            binding.OverrideProcessors = Rewrite(binding.EffectiveProcessors, type, newValue);
    }

    /// <summary>Back to what was authored, for all processors of the binding.</summary>
    public void ResetPreprocessorParams(InputAction action, string? path, PreprocessorType type)
    {
        foreach (var binding in Matching(action, path, type).ToArray())
            binding.OverrideProcessors = null;
    }

    static PreprocessorDefaultValue Default(PreprocessorType type, float x, float y) =>
        new(new(x, y), new($@"\b{type}{BASE_PARAM_REGEX}"));

    static IEnumerable<InputBinding> Matching(InputAction action, string? path, PreprocessorType type) =>
        action.Bindings.Where(binding =>
            (string.IsNullOrEmpty(path) || binding.Path == path)
            && binding.EffectiveProcessors.Contains(type.ToString(), StringComparison.Ordinal)
        );

    static string Rewrite(string processors, PreprocessorType type, string arguments)
    {
        var rewritten = $"{type}({arguments})";
        var withArguments = PreprocessorDefaults[type].Regex;
        if (withArguments.IsMatch(processors))
            return withArguments.Replace(processors, rewritten);

        var bareName = new Regex($@"\b{type}\b");
        return bareName.IsMatch(processors) ? bareName.Replace(processors, rewritten) : $"{processors},{rewritten}";
    }

    /// <summary>Of an argument such as "x=0.15" or "invertX=True".</summary>
    static float? ToNumber(string argument)
    {
        var text = argument[(argument.IndexOf('=') + 1)..].Trim();
        if (bool.TryParse(text, out var isOn))
            return Convert.ToSingle(isOn);
        return float.TryParse(text, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : null;
    }
}
