using System.Globalization;
using System.IO.Compression;
using Engine.Hosting;
using Kestro.Utils;

namespace Pexa.Platform;

public interface IArchiveNameResolver
{
    string Resolve(string prefix);
}

/// <summary>Adds entries to the player's archive that aren't files of the data folder.</summary>
public interface IExtraZipEntriesWriter
{
    void WriteExtraEntries(ZipArchive zip);
}

public interface IUploadConfig
{
    string Url { get; }

    /// <summary>Timeout of the upload in seconds.</summary>
    int Timeout { get; }
}

public sealed record LogsUploadConfig(string Url, int Timeout) : IUploadConfig;

/// <summary>Builds the name of an archive that players send to support. It contains what is needed to find the archive
/// again.</summary>
public sealed class UserDataArchiveNameProvider(
    Func<string?> world,
    string configVersion,
    int buildVersion,
    Func<long> playerId,
    Func<string> systemId
) : IArchiveNameResolver
{
    static string PlatformName =>
        OperatingSystem.IsMacOS() ? "OSX"
        : OperatingSystem.IsWindows() ? "WINDOWS"
        : OperatingSystem.IsIOS() ? "IOS"
        : OperatingSystem.IsAndroid() ? "ANDROID"
        : "";

    public string Resolve(string prefix)
    {
        var system = systemId();
        if (system.Length == 0)
            Log.Error("System ID is not available");
        var time = DateTime.UtcNow.ToString("yyyy_MM_dd_HH_mm_ss", CultureInfo.InvariantCulture);
        return $"{prefix}__{PlatformName}-{configVersion}({buildVersion})_id_{playerId()}_{world()}_{Fingerprint.Of(system)}_{time}.zip";
    }
}

/// <summary>Adds fingerprints of the installation id and the system id to the archive. The ids themselves must not
/// leave the device, because they are enough to log in.</summary>
public sealed class PexaExtraZipEntriesWriter(IGuidContainer guid, Func<string> systemId) : IExtraZipEntriesWriter
{
    public void WriteExtraEntries(ZipArchive zip)
    {
        Write(zip, "guid", () => guid.Guid);
        Write(zip, "systemId", systemId);
    }

    static void Write(ZipArchive zip, string name, Func<string> read)
    {
        using var writer = new StreamWriter(zip.CreateEntry(name).Open());
        try
        {
            writer.Write(Fingerprint.Of(read()));
        }
        catch (Exception error)
        {
            LogExtensions.LogEx(error);
        }
    }
}
