using System.Reflection;

namespace Pexa;

/// <summary>Version data that the build writes into the program. It is empty in programs other than the game.</summary>
public static class VersionManager
{
    static readonly Dictionary<string, string?> Stamp = (
        Assembly.GetEntryAssembly()?.GetCustomAttributes<AssemblyMetadataAttribute>() ?? []
    )
        .DistinctBy(entry => entry.Key)
        .ToDictionary(entry => entry.Key, entry => entry.Value);

    public static int BuildVersion { get; } = int.TryParse(Read("BuildVersion"), out var version) ? version : 0;
    public static string BuildNumber { get; } = BuildVersion.ToString();
    public static string ConfigurationName { get; } = Read("ConfigurationName");
    public static string LastCommitSha { get; } = Read("LastCommitSha");
    public static string BranchName { get; } = Read("BranchName");

    static string Read(string name) => Stamp.GetValueOrDefault(name) ?? "";
}
