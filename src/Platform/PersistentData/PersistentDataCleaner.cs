using Kestro.Libs.IO;

namespace Pexa.Platform;

/// <summary>Wipes what the player's runs left behind, at once or when the program ends.</summary>
public sealed class PersistentDataCleaner(IPexaLogsContainer logsContainer) : IDisposable
{
    List<string>? _excludedPaths;
    bool _cleanOnDispose;

    public static void CleanImmediately() => FilesUtil.ForceDeleteDirectory(EnginePathsUtil.GameDataPath);

    /// <summary>The loggers end their files first.</summary>
    public void CleanImmediately(List<string>? excludedPaths)
    {
        logsContainer.CleanLoggers();
        logsContainer.DisposeLoggers();
        FilesUtil.ForceDeleteDirectory(EnginePathsUtil.GameDataPath, excludedPaths);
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
}
