using Kestro.Libs.IO;

namespace Kestro.Logs;

public static class LogPathUtils
{
    /// <summary>Folder of all log files. Each logger has its own prefix for the names of its files.</summary>
    public static string LogPath => FilesUtil.CombineToPath(EnginePathsUtil.GameDataPath, "Logs", true);
}
