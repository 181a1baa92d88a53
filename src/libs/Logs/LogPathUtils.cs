using Kestro.Libs.IO;

namespace Kestro.Logs;

public static class LogPathUtils
{
    /// <summary>All loggers share it; their files differ in the beginning of their names.</summary>
    public static string LogPath => FilesUtil.CombineToPath(EnginePathsUtil.GameDataPath, "Logs", true);
}
