namespace Pexa.Meta.Infrastructure;

public static class BetaHelper
{
    /// <summary>A beta build has its own payments and hides some offers. This is none.</summary>
    public static bool IsBeta => false;
}
