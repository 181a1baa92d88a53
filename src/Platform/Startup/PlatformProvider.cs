namespace Pexa.Platform;

public static class PlatformProvider
{
    /// <summary>Stores and platforms for which a build can be made.</summary>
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

    /// <summary>Platform that this build reports to the server and the rule scripts.</summary>
    public static Platform GetPlatform() => Platform.Android;
}
