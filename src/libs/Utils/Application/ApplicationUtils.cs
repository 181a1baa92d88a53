using Engine.Hosting;

namespace Kestro.Utils;

public static class ApplicationUtils
{
    /// <summary>The program runs outside a frame loop, as tools do: nothing comes in a later frame.</summary>
    public static bool IsCompilation => GameHost.Current == null;
}
