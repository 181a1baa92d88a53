using Kestro.Libs.Platform;

namespace Pexa.Meta.State;

public static class PlatformHelper
{
    /// <summary>The number by which the rules know the platform of this build.</summary>
    public static int GetPlatform() => (int)PlatformExt.Running.ToPlatform();
}
