using Kestro.QuibGF.State.Utils;

namespace Pexa.Common.Presets;

/// <summary>Refers to a variable or a timer of a state machine.</summary>
public readonly struct Ref(string name, bool isLogging = false)
{
    /// <summary>Hash of the name; 0 if there is none.</summary>
    public readonly uint Hash = SimStateStringUtils.ComputeHash(name);

    /// <summary>Whether changes are logged.</summary>
    public readonly bool IsLogging = isLogging;
    public readonly FixedString32 Name = name;

    public bool HasReference => Hash != 0;
}
