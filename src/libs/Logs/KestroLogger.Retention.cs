/*
 * Deletes log files of one prefix by number or by age. The instance methods pass the logger's own
 * folder, prefix and extension to the static ones, and CreateWriter applies the limit on the
 * number whenever a new log starts. FilesOf finds the candidates; the number rule sorts them by
 * creation time, while the age rule reads the date in the file name. Disk errors are logged, not
 * thrown.
 */
using Engine.Hosting;
using Kestro.Libs.IO;
using Kestro.Utils;

namespace Kestro.Logs;

public partial class KestroLogger
{
    public virtual void DeleteExcessLogs(int maxLogFiles) => DeleteExcessLogs(GetLogDirectory(), prefix, maxLogFiles);

    public virtual void DeleteOlderThan(int days) => DeleteOldLogs(GetLogDirectory(), prefix, GetLogExtension(), days);

    public virtual void DeleteOlderThan(int days, int minLogFilesAmount) =>
        DeleteOldLogs(GetLogDirectory(), prefix, GetLogExtension(), days, minLogFilesAmount);

    /// <summary>Deletes all but the newest files with a prefix, whatever their extension.</summary>
    public static void DeleteExcessLogs(string logDir, string prefix, int maxLogFiles)
    {
        // Zero is a valid limit and deletes all files with the prefix.
        if (maxLogFiles < 0)
            return;
        try
        {
            // Of 5 files with a limit of 3, the 2 oldest are taken; with 2 files the count is -1
            // and Take returns nothing. A file that can't be deleted ends the loop, unlike in
            // Delete.
            var files = FilesOf(logDir, prefix);
            foreach (
                var file in files.OrderBy(File.GetCreationTimeUtc).ThenBy(file => file).Take(files.Length - maxLogFiles)
            )
                File.Delete(file);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    public static void DeleteOldLogs(string logDir, string prefix, string ext, int days) =>
        Delete(GetOldFiles(logDir, prefix, ext, days));

    /// <summary>Deletes old files, but keeps at least <paramref name="minLogFilesAmount"/> files with the
    /// prefix.</summary>
    public static void DeleteOldLogs(string logDir, string prefix, string ext, int days, int minLogFilesAmount) =>
        Delete(
            GetOldFiles(logDir, prefix, ext, days)
                .OrderBy(file => DateTimeUtils.StringAsDate(LogFileNameToDate(Path.GetFileName(file), prefix, ext)))
                .Take(GetTotalFilesAmount(logDir, prefix) - minLogFilesAmount)
        );

    /// <summary>Returns the files whose name contains an older date or an invalid one.</summary>
    public static List<string> GetOldFiles(string logDir, string prefix, string ext, int days)
    {
        var oldest = DateTime.Now.AddDays(-days);
        try
        {
            // The list is filled inside the try block, so errors while reading the folder are
            // caught here and not in the caller.
            return
            [
                .. FilesOf(logDir, prefix)
                    .Where(file =>
                        LogFileNameToDate(Path.GetFileName(file), prefix, ext) is { Length: > 0 } date
                        && DateTimeUtils.StringAsDate(date) < oldest
                    ),
            ];
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return [];
        }
    }

    /// <summary>
    /// Counts files of any extension. DeleteOldLogs subtracts its minimum: 10 files and a minimum
    /// of 4 allow 6 deletions, so of 8 old files the 6 oldest go. After an error the result 0
    /// allows none.
    /// </summary>
    public static int GetTotalFilesAmount(string logDir, string prefix)
    {
        try
        {
            return FilesOf(logDir, prefix).Length;
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return 0;
        }
    }

    /// <summary>
    /// For the prefix "net", "net_abc.log" gives "abc". "net_.log" is not longer than prefix,
    /// separator and extension together and gives an empty text, which GetOldFiles skips.
    /// </summary>
    public static string LogFileNameToDate(string filename, string prefix, string logExtension) =>
        filename.EndsWith(logExtension, StringComparison.Ordinal)
        && filename.Length > prefix.Length + 1 + logExtension.Length
            ? filename[(prefix.Length + 1)..^logExtension.Length]
            : "";

    static string[] FilesOf(string logDir, string prefix) =>
        Directory.Exists(logDir)
            ?
            [
                .. FilesUtil
                    .GetFiles(logDir)
                    .Where(file => Path.GetFileName(file).StartsWith(prefix, StringComparison.Ordinal)),
            ]
            : [];

    static void Delete(IEnumerable<string> files)
    {
        foreach (var file in files)
        {
            // Each file has its own try block, so one that is in use doesn't keep the others from
            // being deleted.
            try
            {
                File.Delete(file);
            }
            catch (Exception error)
            {
                Log.Error($"Failed to delete file {Path.GetFileName(file)} with exception: {error.Message}");
            }
        }
    }
}
