using Kestro.QuibGF.State.Utils;

namespace Pexa.Common.Presets;

/// <summary>Names a variable or timer of the machine.</summary>
public readonly struct Ref(string name, bool isLogging = false)
{
    /// <summary>0 names nothing.</summary>
    public readonly uint Hash = SimStateStringUtils.ComputeHash(name);

    /// <summary>The actions that change it say so in the log.</summary>
    public readonly bool IsLogging = isLogging;
    public readonly FixedString32 Name = name;

    public bool HasReference => Hash != 0;
}
