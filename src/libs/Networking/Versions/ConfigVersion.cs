namespace Kestro.ConfigVersioning;

public interface IConfigVersion
{
    string Full { get; }
    VariedVersionContainer Version { get; }
    string ServerName { get; }
    VariedVersionContainer? Min_version { get; }

    /// <summary>The first three numbers: the version of the program itself.</summary>
    string marketVersionToString { get; }
}

/// <summary>Which configuration, and of which server: "1.4.2.17.3-main".</summary>
public sealed class ConfigVersion : IConfigVersion
{
    public ConfigVersion(string full, string? min)
    {
        Full = full;
        var parts = full.Split('-');
        Version = new VariedVersionContainer(parts[0]);
        ServerName = parts[1];
        marketVersionToString = Version.GetVersionToString(3);
        if (min != null)
            Min_version = new VariedVersionContainer(min);
    }

    public string Full { get; }
    public VariedVersionContainer Version { get; }
    public string ServerName { get; }
    public VariedVersionContainer? Min_version { get; }
    public string marketVersionToString { get; }

    public override string ToString() => $"NetworkSettings.ConfigVersion [full version: {Full}]";
}

public static class ConfigUtil
{
    public static bool SameServer(IConfigVersion first, IConfigVersion second) => first.ServerName == second.ServerName;

    /// <summary>Unless only the same server counts, a configuration of another one is always newer.</summary>
    public static bool ConfigVersionGreater(IConfigVersion first, IConfigVersion second, bool sameServerOnly) =>
        SameServer(first, second) ? first.Version > second.Version : !sameServerOnly;

    public static bool ConfigVersionsEqual(IConfigVersion first, IConfigVersion second) =>
        SameServer(first, second) && first.Version == second.Version;

    public static bool MarketPartsEqual(IConfigVersion first, IConfigVersion second) =>
        SameServer(first, second)
        && VariedVersionContainer.Compare(first.Version, second.Version, 3)
            == VariedVersionContainer.EqualityVersion.Equally;

    /// <summary>Only one for this version of the program.</summary>
    public static bool NeedConfigDownload(IConfigVersion? currentVersion, IConfigVersion serverVersion) =>
        currentVersion == null
        || (!ConfigVersionsEqual(serverVersion, currentVersion) && MarketPartsEqual(serverVersion, currentVersion));
}
