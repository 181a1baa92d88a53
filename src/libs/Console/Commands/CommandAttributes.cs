namespace Kestro.DevConsole;

/// <param name="path">Categories and label, as in "System/GC".</param>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public abstract class CommandAttribute(string path) : Attribute
{
    public string Path => path;
    public string Description { get; init; } = "";

    /// <summary>Position within the category, lowest first. Commands with equal values are sorted by name.</summary>
    public int Order { get; init; }
}

/// <summary>Marks a command that can be run.</summary>
public sealed class ExecutableCommandAttribute(string path) : CommandAttribute(path);

/// <summary>Marks a command that has only variables, which take effect when they are changed.</summary>
public sealed class SettingCommandAttribute(string path) : CommandAttribute(path);

/// <summary>Marks a field that the tester can edit: a string, bool, int, long, float, double or enumeration.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class VariableAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>Name of a method of the command that returns the choices, as an array of strings or of enumeration
    /// values.</summary>
    public string? Dropdown { get; init; }

    /// <summary>Title of a group of variables that begins with this one.</summary>
    public string? Header { get; init; }

    /// <summary>Smallest allowed number. A number with both bounds is edited with a slider.</summary>
    public double Min { get; init; } = double.NegativeInfinity;
    public double Max { get; init; } = double.PositiveInfinity;

    /// <summary>Whether to skip the command's change method when the saved value is restored.</summary>
    public bool SkipLoadVariableCallback { get; init; }
}
