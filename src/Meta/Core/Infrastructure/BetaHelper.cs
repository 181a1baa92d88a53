namespace Pexa.Meta.Infrastructure;

public static class BetaHelper
{
    /// <summary>Whether this is a beta build, which would have other payments and hide some offers. It never
    /// is.</summary>
    public static bool IsBeta => false;
}
