namespace Kestro.ConfigVersioning;

public interface IConfigVersion
{
    string Full { get; }
    VariedVersionContainer Version { get; }
    string ServerName { get; }
    VariedVersionContainer? Min_version { get; }

    /// <summary>Version of the program itself: the first three numbers.</summary>
    string marketVersionToString { get; }
}

/// <summary>Version of a configuration and the name of its server, such as "1.4.2.17.3-main".</summary>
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

    /// <summary>Returns whether the first configuration is newer. A configuration of another server always counts as
    /// newer, unless <paramref name="sameServerOnly"/> is set.</summary>
    public static bool ConfigVersionGreater(IConfigVersion first, IConfigVersion second, bool sameServerOnly) =>
        SameServer(first, second) ? first.Version > second.Version : !sameServerOnly;

    public static bool ConfigVersionsEqual(IConfigVersion first, IConfigVersion second) =>
        SameServer(first, second) && first.Version == second.Version;

    public static bool MarketPartsEqual(IConfigVersion first, IConfigVersion second) =>
        SameServer(first, second)
        && VariedVersionContainer.Compare(first.Version, second.Version, 3)
            == VariedVersionContainer.EqualityVersion.Equally;

    /// <summary>Returns whether the server's configuration must be downloaded. It must be for this version of the
    /// program.</summary>
    public static bool NeedConfigDownload(IConfigVersion? currentVersion, IConfigVersion serverVersion) =>
        currentVersion == null
        || (!ConfigVersionsEqual(serverVersion, currentVersion) && MarketPartsEqual(serverVersion, currentVersion));
}
