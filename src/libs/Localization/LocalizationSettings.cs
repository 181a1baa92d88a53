using Newtonsoft.Json;

namespace Kestro.Localization;

/// <summary>What the configuration says about one language.</summary>
public sealed class LocalizationSettings
{
    /// <summary>Of its table.</summary>
    public string fileName = "";
    public string flag = "";
    public string name = "";
    public string code = "";
    public string? helpdeskCodeiOS;
    public string? helpdeskCodeAndroid;
    public string? overrideAppstoreCode;
    public string? scriptType;

    [JsonIgnore]
    public string helpdeskCode =>
        OrCode(
            OperatingSystem.IsAndroid() ? helpdeskCodeAndroid
            : OperatingSystem.IsIOS() ? helpdeskCodeiOS
            : null
        );

    [JsonIgnore]
    public string appstoreCode => OrCode(overrideAppstoreCode);

    /// <summary>Written without spaces between the words.</summary>
    public bool IsHieroglyphic() => scriptType == "hieroglyphic";

    string OrCode(string? special) => string.IsNullOrEmpty(special) ? code : special;
}
