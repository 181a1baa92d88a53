/*
 * Reads the operating system's version from the .NET environment.
 */
namespace Kestro.Libs.Platform;

public static class SystemInfoUtils
{
    public static Version GetOSVersion() => Environment.OSVersion.Version;
}
