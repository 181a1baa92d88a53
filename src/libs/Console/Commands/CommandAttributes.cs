namespace Kestro.DevConsole;

/// <param name="path">Categories and the label, as in "System/GC".</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public abstract class CommandAttribute(string path) : Attribute
{
    public string Path => path;
    public string Description { get; init; } = "";

    /// <summary>Lower comes first in its category; equals go by name.</summary>
    public int Order { get; init; }
}

/// <summary>Something to run.</summary>
public sealed class ExecutableCommandAttribute(string path) : CommandAttribute(path);

/// <summary>Only variables, which act as they are changed.</summary>
public sealed class SettingCommandAttribute(string path) : CommandAttribute(path);

/// <summary>A field that the tester edits: a string, bool, int, long, float, double or enumeration.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class VariableAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>Names a method of the command that returns the choices, as an array of strings or of the enumeration's
    /// values.</summary>
    public string? Dropdown { get; init; }

    /// <summary>The title of a group of variables that begins with this one.</summary>
    public string? Header { get; init; }

    /// <summary>A number with both bounds is set by a slider.</summary>
    public double Min { get; init; } = double.NegativeInfinity;
    public double Max { get; init; } = double.PositiveInfinity;

    /// <summary>Restoring the saved value does not count as a change.</summary>
    public bool SkipLoadVariableCallback { get; init; }
}
