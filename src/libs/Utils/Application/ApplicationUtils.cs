namespace Kestro.Utils;

public static class ApplicationUtils
{
    /// <summary>There is no editor here that could stand still with scenes open.</summary>
    public static bool IsCompilation => false;
}
