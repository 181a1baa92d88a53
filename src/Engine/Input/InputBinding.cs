namespace Engine.Input;

/// <summary>A control that an action uses, or a part of several controls that act together. An override replaces the
/// authored value until it is set to null. A binding can also be used as a mask for others; then only the values that
/// are set are compared.</summary>
public sealed class InputBinding
{
    string? overridePath,
        overrideProcessors,
        overrideInteractions;

    public string Name { get; init; } = "";
    public Guid Id { get; init; }
    public string Path { get; init; } = "";
    public string Interactions { get; init; } = "";
    public string Processors { get; init; } = "";

    /// <summary>The groups that the binding belongs to, separated by ";".</summary>
    public string Groups { get; init; } = "";
    public string Action { get; init; } = "";
    public bool IsComposite { get; init; }
    public bool IsPartOfComposite { get; init; }

    public string? OverridePath
    {
        get => overridePath;
        set => Override(ref overridePath, value);
    }
    public string? OverrideProcessors
    {
        get => overrideProcessors;
        set => Override(ref overrideProcessors, value);
    }
    public string? OverrideInteractions
    {
        get => overrideInteractions;
        set => Override(ref overrideInteractions, value);
    }

    public string EffectivePath => overridePath ?? Path;
    public string EffectiveProcessors => overrideProcessors ?? Processors;
    public string EffectiveInteractions => overrideInteractions ?? Interactions;

    /// <summary>The name of the control as players know it: "Left Shift", "Button South", "D-Pad/Up".</summary>
    public string DisplayText =>
        string.Join(
            '/',
            EffectivePath[(EffectivePath.IndexOf('>') + 1)..]
                .Split('/', StringSplitOptions.RemoveEmptyEntries)
                .Select(name => name == "dpad" ? "D-Pad" : Words(name.Trim('{', '}')))
        );

    static string Words(string name) =>
        string.Concat(
            name.Select(
                (letter, i) =>
                    i == 0 ? $"{char.ToUpperInvariant(letter)}"
                    : char.IsUpper(letter) ? $" {letter}"
                    : $"{letter}"
            )
        );

    internal InputAction? Owner;

    public static InputBinding MaskByGroup(string group) => new() { Groups = group };

    public bool IsIn(string group)
    {
        foreach (var part in Groups.AsSpan().Split(';'))
            if (Groups.AsSpan()[part].Equals(group, StringComparison.OrdinalIgnoreCase))
                return true;
        return false;
    }

    /// <summary>Whether another binding has all values that are set here. Of several groups, a single one is
    /// enough.</summary>
    public bool Matches(InputBinding other) =>
        Fits(Path, other.EffectivePath)
        && Fits(Action, other.Action)
        && Fits(Name, other.Name)
        && (Id == default || Id == other.Id)
        && (Groups.Length == 0 || Groups.Split(';', StringSplitOptions.RemoveEmptyEntries).Any(other.IsIn));

    static bool Fits(string wanted, string has) =>
        wanted.Length == 0 || wanted.Equals(has, StringComparison.OrdinalIgnoreCase);

    void Override(ref string? field, string? value)
    {
        field = value;
        Owner?.Rebind();
    }
}
