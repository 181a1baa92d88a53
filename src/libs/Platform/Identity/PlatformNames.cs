/*
 * Maps the store and platform names of configuration files to the platform that a build runs on.
 * Several stores share one platform, so the conversion can't be reversed. StoreVariant compares
 * its store with the same constants, and uses the conversion to ignore a store that belongs to
 * another host.
 */
namespace Kestro.Libs.Platform;

/// <summary>Names of platforms and stores in configuration files.</summary>
public static class PlatformNames
{
    public const string PLATFORM_NAME_IOS = "iOS";
    public const string PLATFORM_NAME_IOS_CHINA = "iOSChina";
    public const string PLATFORM_NAME_IOS_EGS = "iOSEGS";
    public const string PLATFORM_NAME_ANDROID = "Android";
    public const string PLATFORM_NAME_AMAZON = "Amazon";
    public const string PLATFORM_NAME_SAMSUNG = "Samsung";
    public const string PLATFORM_NAME_XSOLLA = "Xsolla";
    public const string PLATFORM_NAME_HUAWEI = "Huawei";
    public const string PLATFORM_NAME_ANDROID_CHINA = "AndroidChina";
    public const string PLATFORM_NAME_GOOGLE_PLAY_PC = "GooglePlayPC";
    public const string PLATFORM_NAME_CARE_GAME = "CareGame";
    public const string PLATFORM_NAME_ANDROID_EGS = "AndroidEGS";
    public const string PLATFORM_NAME_OSX = "OSX";
    public const string PLATFORM_NAME_WIN = "Win";
    public const string PLATFORM_NAME_WIN64 = "Win64";
    public const string PLATFORM_NAME_SWITCH = "Switch";

    /// <summary>
    /// Matching is exact and case-sensitive: "ios" throws just like an unknown name, so a wrong
    /// store name makes reading StoreVariant.Store throw too.
    /// </summary>
    public static HostPlatform ConvertToRuntimePlatform(string name) =>
        name switch
        {
            PLATFORM_NAME_IOS or PLATFORM_NAME_IOS_CHINA or PLATFORM_NAME_IOS_EGS => HostPlatform.IPhonePlayer,
            PLATFORM_NAME_ANDROID
            or PLATFORM_NAME_AMAZON
            or PLATFORM_NAME_SAMSUNG
            or PLATFORM_NAME_XSOLLA
            or PLATFORM_NAME_HUAWEI
            or PLATFORM_NAME_ANDROID_CHINA
            or PLATFORM_NAME_GOOGLE_PLAY_PC
            or PLATFORM_NAME_CARE_GAME
            or PLATFORM_NAME_ANDROID_EGS => HostPlatform.Android,
            PLATFORM_NAME_OSX => HostPlatform.OSXPlayer,
            PLATFORM_NAME_WIN or PLATFORM_NAME_WIN64 => HostPlatform.WindowsPlayer,
            PLATFORM_NAME_SWITCH => HostPlatform.Switch,
            _ => throw new ArgumentException($"Unknown platform name {name}"),
        };

    /// <summary>
    /// Goes through the runtime platform, so the store is lost: "Amazon" becomes Android and then
    /// "Android", while "Win" and "Win64" both give "StandaloneWindows". Unknown names throw before
    /// an alias is looked up.
    /// </summary>
    public static string ConvertToAliasRuntimePlatform(string name) =>
        PlatformExt.GetAliasByRuntimePlatform(ConvertToRuntimePlatform(name));
}
