namespace Pexa.Platform;

public static class PlatformProvider
{
    /// <summary>Where a build is sold.</summary>
    public enum Platform
    {
        None,
        iOS,
        Android,
        Simulator,
        WinPhone,
        WinStore,
        MacOS,
        VK,
        Amazon,
        Samsung,
        AndroidChina,
        Huawei,
        Xsolla,
        iOSChina,
        GooglePlayPC,
        CareGame,
        AndroidEGS,
        iOSEGS,
        NintendoSwitch,
        NowGG,
        SWITCH,
        Steam,
    }

    /// <summary>What the server and the rules take this build for.</summary>
    public static Platform GetPlatform() => Platform.Android;
}
