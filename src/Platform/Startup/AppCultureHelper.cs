using System.Globalization;
using Engine.Hosting;

namespace Pexa.Platform;

public static class AppCultureHelper
{
    /// <summary>Numbers and dates read the same on every device, on threads yet to come too.</summary>
    public static void EnsureInvariantCulture()
    {
        Log.Info("Culture changed to Invariant");
        CultureInfo.CurrentCulture =
            CultureInfo.DefaultThreadCurrentCulture =
            CultureInfo.DefaultThreadCurrentUICulture =
                CultureInfo.InvariantCulture;
    }
}
