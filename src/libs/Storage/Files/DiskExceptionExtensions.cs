namespace Kestro.Libs.IO;

public static class DiskExceptionExtensions
{
    /// <summary>Error codes for a full disk and for an exhausted quota, which differ between Windows and other
    /// systems.</summary>
    static readonly int[] DiskFull = OperatingSystem.IsWindows() ? [39, 112] : [28, 122];

    public static int GetHResult(this Exception exception) => exception.HResult;

    public static bool IsDiskFull(this Exception exception) =>
        exception is IOException && DiskFull.Contains(exception.GetHResult() & 0xFFFF);
}
