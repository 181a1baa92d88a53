namespace Kestro.Libs.Platform;

/// <summary>Platforms on which a program can run.</summary>
public enum HostPlatform
{
    OSXEditor,
    OSXPlayer,
    WindowsPlayer,
    WindowsEditor,
    IPhonePlayer,
    Android,
    LinuxPlayer,
    LinuxEditor,
    WSAPlayerX86,
    WSAPlayerX64,
    WSAPlayerARM,
    Switch,
}

/// <summary>Platforms as the server and the rule scripts number them.</summary>
public enum Platform
{
    NONE,
    IOS,
    ANDROID,
    STANDALONE,
    WIN_PHONE,
    WIN_STORE,
    MAC_OS,
    VK,
    AMAZON,
    SAMSUNG,
    ANDROID_CHINA,
    HUAWEI,
    XSOLLA,
    IOS_CHINA,
    GOOGLE_PLAY_PC,
    CARE_GAME,
    ANDROID_EGS,
    IOS_EGS,
    SWITCH,
}

/// <summary>Converts the current platform into the names that different services use. All desktop systems count as one
/// platform.</summary>
public static class PlatformExt
{
    public static HostPlatform Running { get; } =
        OperatingSystem.IsWindows() ? HostPlatform.WindowsPlayer
        : OperatingSystem.IsMacOS() ? HostPlatform.OSXPlayer
        : HostPlatform.LinuxPlayer;

    public static Platform ToPlatform(this HostPlatform platform) =>
        platform switch
        {
            HostPlatform.IPhonePlayer => Platform.IOS,
            HostPlatform.Android => Platform.ANDROID,
            HostPlatform.Switch => Platform.SWITCH,
            HostPlatform.WSAPlayerX86 or HostPlatform.WSAPlayerX64 or HostPlatform.WSAPlayerARM => Platform.NONE,
            _ => Platform.STANDALONE,
        };

    /// <summary>Name of the platform for the balancer; also the key in the tables of links and advertising.</summary>
    public static string GetPlatformName() => "Standalone";

    public static string GetAliasForCurrentRuntimePlatform() => GetAliasByRuntimePlatform(Running);

    /// <summary>Returns the name of the platform's build target; empty if it has none.</summary>
    public static string GetAliasByRuntimePlatform(HostPlatform platform) =>
        platform switch
        {
            HostPlatform.OSXEditor or HostPlatform.OSXPlayer => "StandaloneOSX",
            HostPlatform.WindowsEditor or HostPlatform.WindowsPlayer => "StandaloneWindows",
            HostPlatform.Android => "Android",
            HostPlatform.IPhonePlayer => "iOS",
            HostPlatform.Switch => "Switch",
            _ => "",
        };
}
