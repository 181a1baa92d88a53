using Engine.Hosting;

namespace Kestro.Utils;

public static class ApplicationUtils
{
    /// <summary>Whether the program runs without a frame loop, as tools do. Nothing can be postponed to a later frame
    /// then.</summary>
    public static bool IsCompilation => GameHost.Current == null;
}
