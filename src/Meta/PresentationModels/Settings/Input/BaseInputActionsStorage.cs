using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>The processors that the settings can change. The names are those in the text of an input binding.</summary>
public enum PreprocessorType
{
    ScaleVector2,
    StickDeadzone,
    InvertVector2,
    Scale,
}

/// <param name="DefaultValue">Used if the processor has no arguments, or none that can be parsed.</param>
/// <param name="Regex">Matches the processor and captures its arguments.</param>
public sealed record PreprocessorDefaultValue(Vector2 DefaultValue, Regex Regex);

/// <summary>
/// Reads and changes the processors of an input binding, which are written in one text such as
/// "InvertVector2(invertX=false,invertY=false),ScaleVector2(x=7,y=7)". A change takes effect at once, and lasts until
/// it is reset.
/// </summary>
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

    /// <param name="path">The path of the binding; null or empty for any.</param>
    /// <returns>
    /// The processor's two arguments. A single argument is returned twice, and true is returned as 1.
    /// </returns>
    public Vector2 GetPreprocessorParams(InputAction action, string? path, PreprocessorType type)
    {
        if (Matching(action, path, type).FirstOrDefault() is not { } binding)
        {
            Log.Error($"Could not find preprocessor {type} for path {path}");
            return Vector2.Zero;
        }
        var (defaultValue, pattern) = PreprocessorDefaults[type];
        var found = pattern.Match(binding.EffectiveProcessors);
        var arguments = found.Success ? found.Groups[1].Value.Split(',').Select(ToNumber).ToArray() : [];
        return arguments switch
        {
            [{ } single] when type == PreprocessorType.Scale => new(single),
            [{ } x, { } y] => new(x, y),
            _ => defaultValue,
        };
    }

    /// <summary>Changes the arguments of one processor. The other processors in the text stay as they are.</summary>
    public void SetPreprocessorParams(InputAction action, string? path, PreprocessorType type, string newValue)
    {
        if (Matching(action, path, type).FirstOrDefault() is { } binding)
            binding.OverrideProcessors = Rewrite(binding.EffectiveProcessors, type, newValue);
    }

    /// <summary>Restores the original text of the binding, which resets all its processors.</summary>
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

    /// <summary>Parses the value of an argument such as "x=0.15" or "invertX=True"; null if it is neither.</summary>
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
