using Kestro.Libs.Platform;

namespace Pexa.Meta.State;

public static class PlatformHelper
{
    /// <summary>Returns the number that the rules use for the platform of this build.</summary>
    public static int GetPlatform() => (int)PlatformExt.Running.ToPlatform();
}
