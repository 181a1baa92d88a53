using Quorl;

namespace Pexa.Meta.Platform.Ab;

/// <summary>The test group of the player, which selects their variant of settings and rules. It is empty for the common
/// variant.</summary>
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
