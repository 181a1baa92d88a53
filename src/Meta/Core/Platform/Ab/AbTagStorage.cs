using Quorl;

namespace Pexa.Meta.Platform.Ab;

/// <summary>Which variant of the settings and rules this player gets; empty for the common one.</summary>
public interface IAbTagStorage
{
    string AbTag { get; set; }
}

public sealed class AbTagStorage(PlayerPrefsBase prefs) : IAbTagStorage
{
    const string AbTagKey = "AbTag";

    public string AbTag
    {
        get => prefs.GetString(AbTagKey) ?? "";
        set => prefs.SetString(AbTagKey, value, true);
    }
}
