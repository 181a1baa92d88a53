namespace Kestro.Libs.Platform;

/// <summary>What a program runs on.</summary>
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

/// <summary>A platform as the server and the rules number it.</summary>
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

/// <summary>Says where the game runs, in the words of each who asks. All desktop systems are one platform.</summary>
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

    /// <summary>For the balancer, and as the key of the tables of links and advertising.</summary>
    public static string GetPlatformName() => "Standalone";

    public static string GetAliasForCurrentRuntimePlatform() => GetAliasByRuntimePlatform(Running);

    /// <summary>The name of its build target; empty where it has none.</summary>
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
