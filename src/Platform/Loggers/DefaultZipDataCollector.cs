using System.IO.Compression;
using Engine.Hosting;
using Kestro.Libs.IO;

namespace Pexa.Platform;

public interface IUserDataCollector
{
    int BuildVersion { get; }

    /// <summary>Returns the bytes of a zip archive. Files that can't be read are logged and skipped.</summary>
    byte[] Collect();
}

/// <summary>Packs a folder into an archive for the support team.</summary>
/// <param name="loggerFlusher">Flushes the log files first; null if there are none.</param>
/// <param name="excludeDirs">Files whose path begins with one of these are skipped.</param>
/// <param name="zipFolderName">Name of the folder in the archive.</param>
public sealed class DefaultZipDataCollector(
    IExtraZipEntriesWriter? zipEntriesWriter,
    ILoggerFlusher? loggerFlusher,
    int buildVersion,
    string sourceDataPath,
    string?[]? excludeDirs,
    string zipFolderName = "gamedata"
) : IUserDataCollector
{
    public int BuildVersion => buildVersion;

    public static List<string> GetFiles(string sourcePath, string?[]? excludeDirs)
    {
        var excluded = excludeDirs == null || excludeDirs.Contains(null) ? [] : excludeDirs;
        return
        [
            .. Directory
                .EnumerateFiles(sourcePath, "*", SearchOption.AllDirectories)
                .Select(FilesUtil.ReplaceBackslashes)
                .Where(path => !excluded.Any(start => path.StartsWith(start!, StringComparison.Ordinal))),
        ];
    }

    public byte[] Collect()
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            Attempt(() => loggerFlusher?.FlushImmediately());
            Attempt(() => GetFiles(sourceDataPath, excludeDirs).ForEach(path => Attempt(() => Add(zip, path))));
            Attempt(() => zipEntriesWriter?.WriteExtraEntries(zip));
        }
        return bytes.ToArray();
    }

    void Add(ZipArchive zip, string path)
    {
        // The log files of this run are still open for writing.
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        using var entry = zip.CreateEntry(path.Replace(sourceDataPath, zipFolderName)).Open();
        file.CopyTo(entry);
    }

    static void Attempt(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }
}
