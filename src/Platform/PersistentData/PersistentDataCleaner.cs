using Kestro.Libs.IO;

namespace Pexa.Platform;

/// <summary>Deletes the game's local data, at once or when the program ends.</summary>
public sealed class PersistentDataCleaner(IPexaLogsContainer logsContainer) : IDisposable
{
    List<string>? _excludedPaths;
    bool _cleanOnDispose;

    public static void CleanImmediately() => Clean(excludedPaths: null);

    /// <summary>Deletes the data folder except for the excluded paths. The loggers are stopped first, as their files
    /// lie there.</summary>
    public void CleanImmediately(List<string>? excludedPaths)
    {
        logsContainer.CleanLoggers();
        logsContainer.DisposeLoggers();
        Clean(excludedPaths);
    }

    public void CleanAfterAllDisposes(List<string>? excludedPaths)
    {
        _excludedPaths = excludedPaths;
        _cleanOnDispose = true;
    }

    public void Dispose()
    {
        if (_cleanOnDispose)
            CleanImmediately(_excludedPaths);
    }

    static void Clean(List<string>? excludedPaths)
    {
        // A copy that outlived its file would bring it back.
        FilesUtil.ForceDeleteDirectory(EnginePathsUtil.GameDataCopiesPath);
        FilesUtil.ForceDeleteDirectory(EnginePathsUtil.GameDataPath, excludedPaths);
    }
}
