using Kestro.GamingService;
using Quorl;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>Stores the data of a login service in the preferences.</summary>
/// <param name="tag">Distinguishes the services from each other.</param>
public sealed class PexaGamingServiceDataHolder(PlayerPrefsBase prefs, string tag) : IGamingServiceDataHolder
{
    public string LoginIdentifier
    {
        get => prefs.GetString($"GamingIdentifier{tag}") ?? "";
        set => prefs.SetString($"GamingIdentifier{tag}", value, true);
    }

    public bool ShouldSkipGamingAuth
    {
        get => prefs.GetBool($"GamingIdentifierSent{tag}");
        set => prefs.SetBool($"GamingIdentifierSent{tag}", value, true);
    }

    public bool TriedFullLogin
    {
        get => prefs.GetBool($"TriedFullGSLogin{tag}");
        set => prefs.SetBool($"TriedFullGSLogin{tag}", value, true);
    }
}
