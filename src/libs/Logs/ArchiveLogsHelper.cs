/*
 * Packs the log folders of a prefix into zip files beside them, then thins out old logs and
 * removes the folders. ArchiveLogs can also be called alone, in which case the folders stay.
 */
using System.IO.Compression;
using Engine.Hosting;
using Kestro.Libs.IO;
using Kestro.Zip;

namespace Kestro.Logs;

/// <summary>Archives the log folders of earlier runs and deletes the oldest archives.</summary>
public static class ArchiveLogsHelper
{
    const string ZIP_EXTENSION = ".zip";

    public static void ArchiveLogsDirectory(string prefix, int maxLogsForPrefix)
    {
        // Has to run before the folders are deleted below, since it reads them.
        ArchiveLogs(prefix);
        KestroLogger.DeleteExcessLogs(LogPathUtils.LogPath, prefix, maxLogsForPrefix);
        Log.Info($"[ArchiveLogs]Clean old {prefix} logs");
        if (Directory.Exists(LogPathUtils.LogPath))
            FilesUtil.DeleteAllDirectories(LogPathUtils.LogPath, prefix + "*");
    }

    public static void ArchiveLogs(string prefix)
    {
        Log.Info($"[ArchiveLogs]Archive previous {prefix} logs");
        try
        {
            // A null list counts as no folders. The prefix may stand anywhere in the folder string
            // and is case-sensitive; a folder "Boot_1" becomes "Boot_1.zip".
            foreach (var folder in FilesUtil.GetSubdirs(LogPathUtils.LogPath) ?? [])
                if (folder.Contains(prefix, StringComparison.Ordinal))
                    ZipUtils.SaveZipFromDirectory(folder, folder + ZIP_EXTENSION, CompressionLevel.Optimal);
        }
        catch (Exception error)
        {
            Log.Error($"[ArchiveLogs] Error while archiving:{error}");
        }
    }
}
