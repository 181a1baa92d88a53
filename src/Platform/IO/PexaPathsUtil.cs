/*
 * Forwards game data path lookups unchanged to EnginePathsUtil, which alone determines the folder.
 */
using Kestro.Libs.IO;

namespace Pexa.Platform;

public static class PexaPathsUtil
{
    public static string GameDataPath => EnginePathsUtil.GameDataPath;

    public static string GameDataCombine(params IEnumerable<string> parts) => EnginePathsUtil.GameDataCombine(parts);
}
