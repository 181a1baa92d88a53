using System.Reflection;
using Quorl;

namespace Kestro.DevConsole;

/// <summary>A field of a command that is edited in the console as text. It is saved as text too.</summary>
public sealed class CommandVariable(ConsoleCommand command, FieldInfo target, PlayerPrefsBase prefs)
{
    const BindingFlags AnyMethod = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public VariableAttribute Declaration { get; } = target.GetCustomAttribute<VariableAttribute>()!;
    public string Label => Declaration.Name;
    public string FieldName => target.Name;
    public bool IsFlag => Type == typeof(bool);
    public bool IsWhole => Type == typeof(int) || Type == typeof(long);
    public bool HasRange => double.IsFinite(Declaration.Min) && double.IsFinite(Declaration.Max);
    public string Text => Convert.ToString(target.GetValue(command), CultureInfo.InvariantCulture) ?? "";

    /// <summary>Allowed values at the time of the last <see cref="Refresh"/>; null if any value is allowed.</summary>
    public IReadOnlyList<string>? Choices { get; private set; }

    /// <summary>Describes the accepted values if the last text given was not one of them. The variable then keeps its
    /// previous value.</summary>
    public string? Problem { get; private set; }

    Type Type => target.FieldType;
    string Key => $"{command.GetType().Name}_{target.Name}";

    string Expectation =>
        Choices != null ? $"one of {string.Join(", ", Choices)}"
        : IsFlag ? "true or false"
        : HasRange ? $"a number from {Declaration.Min} to {Declaration.Max}"
        : IsWhole ? "a whole number"
        : "a number";

    /// <summary>Updates the choices. A value that is not among them is replaced by the first choice.</summary>
    public void Refresh()
    {
        Problem = null;
        Choices = FindChoices();
        if (Choices is [var first, ..] && !Choices.Contains(Text))
            target.SetValue(command, Parse(first));
    }

    /// <summary>Returns the text that is shown for a choice.</summary>
    public string Caption(string choice) => command.Explain(choice) is { } meaning ? $"{meaning}  ({choice})" : choice;

    public bool TrySet(string text)
    {
        var isOffered = Choices == null || Choices.Contains(text);
        if (!isOffered || Parse(text) is not { } value)
        {
            Problem = $"{Label} takes {Expectation}.";
            return false;
        }
        Problem = null;
        target.SetValue(command, value);
        prefs.SetString(Key, Text, saveNow: true);
        CallChangeMethod();
        command.OnValueChanged(target.Name);
        return true;
    }

    /// <summary>Restores the saved value. A saved text that no longer fits the field is ignored.</summary>
    internal void Restore()
    {
        if (prefs.GetString(Key) is not { } saved || Parse(saved) is not { } value)
            return;
        target.SetValue(command, value);
        if (!Declaration.SkipLoadVariableCallback)
            CallChangeMethod();
    }

    void CallChangeMethod() => MethodNamed($"OnVariableChanged_{target.Name}")?.Invoke(command, null);

    MethodInfo? MethodNamed(string name) =>
        command.GetType().GetMethod(name, AnyMethod | BindingFlags.Static | BindingFlags.FlattenHierarchy);

    string[]? FindChoices()
    {
        if (Declaration.Dropdown is not { } name)
            return Type.IsEnum ? Enum.GetNames(Type) : null;
        var provider = MethodNamed(name) ?? throw new MissingMethodException(command.GetType().Name, name);
        try
        {
            var values = (Array)provider.Invoke(command, null)!;
            return [.. values.Cast<object>().Select(value => value.ToString()!)];
        }
        catch (TargetInvocationException error)
        {
            // Choices may be unavailable: for example, a player's heroes can't be listed before the login.
            Problem = $"{Label} has no choices now: {error.InnerException?.Message}";
            return [];
        }
    }

    object? Parse(string text)
    {
        if (Type == typeof(string))
            return text;
        if (Type.IsEnum)
            return Enum.GetNames(Type).Contains(text) ? Enum.Parse(Type, text) : null;
        if (IsFlag)
            return bool.TryParse(text, out var flag) ? flag : null;
        return ParseNumber(text) is { } number && IsInRange(Convert.ToDouble(number)) ? number : null;
    }

    object? ParseNumber(string text)
    {
        const NumberStyles Fraction = NumberStyles.Float;
        var culture = CultureInfo.InvariantCulture;
        return Type.GetTypeCode(Type) switch
        {
            TypeCode.Int32 when int.TryParse(text, culture, out var number) => number,
            TypeCode.Int64 when long.TryParse(text, culture, out var number) => number,
            TypeCode.Single when float.TryParse(text, Fraction, culture, out var number) => number,
            TypeCode.Double when double.TryParse(text, Fraction, culture, out var number) => (object)number,
            _ => null,
        };
    }

    bool IsInRange(double number) => double.IsFinite(number) && number >= Declaration.Min && number <= Declaration.Max;
}
