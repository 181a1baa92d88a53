namespace Engine.Input;

/// <summary>One control that an action listens to, or a part of several that act as one. Texts are kept as they are
/// written. An override takes the place of what was authored, until it is set to null. Used as a mask, only what is set
/// counts.</summary>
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

    /// <summary>The schemes that it belongs to, with ";" between them.</summary>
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

    /// <summary>The control as players know it, without its interactions: "Left Shift", "Button South", "D-Pad/Up".</summary>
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

    /// <summary>Whether another binding has all that is set here; of several groups, one is enough.</summary>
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
