using Newtonsoft.Json;

namespace Kestro.Localization;

/// <summary>Settings of one language from the configuration.</summary>
public sealed class LocalizationSettings
{
    /// <summary>File name of the language table.</summary>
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

    /// <summary>Whether the language is written without spaces between words.</summary>
    public bool IsHieroglyphic() => scriptType == "hieroglyphic";

    string OrCode(string? special) => string.IsNullOrEmpty(special) ? code : special;
}
