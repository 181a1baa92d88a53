using System.Globalization;
using Engine.Hosting;

namespace Pexa.Platform;

public static class AppCultureHelper
{
    /// <summary>Makes all current and future threads format numbers and dates alike on every device.</summary>
    public static void EnsureInvariantCulture()
    {
        Log.Info("Culture changed to Invariant");
        CultureInfo.CurrentCulture =
            CultureInfo.DefaultThreadCurrentCulture =
            CultureInfo.DefaultThreadCurrentUICulture =
                CultureInfo.InvariantCulture;
    }
}
