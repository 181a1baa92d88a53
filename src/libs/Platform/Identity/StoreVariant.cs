using System.Text.RegularExpressions;
using static Kestro.Libs.Platform.PlatformNames;

namespace Kestro.Libs.Platform;

/// <summary>Tells for which store a build was made. On desktop systems all answers are false.</summary>
/// <param name="store">One of the <see cref="PlatformNames"/>; null for the platform's own store.</param>
public abstract class StoreVariant(HostPlatform host, string? store)
{
    /// <summary>Store of the build; null if it doesn't belong to the current platform.</summary>
    protected string? Store => store != null && ConvertToRuntimePlatform(store) == host ? store : null;
    protected HostPlatform Host => host;
}

public sealed partial class AndroidPlatformHelper(HostPlatform host, string? store = null) : StoreVariant(host, store)
{
    public static AndroidPlatformHelper Running { get; } = new(PlatformExt.Running);

    public bool IsAmazon => Store == PLATFORM_NAME_AMAZON;
    public bool IsSamsung => Store == PLATFORM_NAME_SAMSUNG;
    public bool IsChina => Store == PLATFORM_NAME_ANDROID_CHINA;
    public bool IsCareGame => Store == PLATFORM_NAME_CARE_GAME;
    public bool IsXsolla => Store == PLATFORM_NAME_XSOLLA;
    public bool IsHuawei => Store == PLATFORM_NAME_HUAWEI;
    public bool IsEGS => Store == PLATFORM_NAME_ANDROID_EGS;
    public bool IsGooglePlayPC => Store == PLATFORM_NAME_GOOGLE_PLAY_PC;

    /// <summary>Whether the build is sold in another store than the platform's own.</summary>
    public bool IsNotPureAndroid => IsAmazon || IsSamsung || IsChina || IsCareGame || IsXsolla || IsHuawei || IsEGS;
    public bool IsPureAndroid => Host == HostPlatform.Android && !IsNotPureAndroid;
    public bool IsPureAndroidOrAnotherPlatform => !IsNotPureAndroid;
    public string AndroidPlatformName => IsNotPureAndroid || IsGooglePlayPC ? Store! : PLATFORM_NAME_ANDROID;

    public static bool IsChromebook(string deviceName) => LaptopName().IsMatch(deviceName);

    [GeneratedRegex(".+_cheets|cheets_.+")]
    private static partial Regex LaptopName();
}

public sealed class iOSPlatformHelper(HostPlatform host, string? store = null) : StoreVariant(host, store)
{
    public static iOSPlatformHelper Running { get; } = new(PlatformExt.Running);

    public bool IsChina => Store == PLATFORM_NAME_IOS_CHINA;
    public bool IsEGS => Store == PLATFORM_NAME_IOS_EGS;
    public string iOSPlatformName => IsChina || IsEGS ? Store! : PLATFORM_NAME_IOS;
}

/// <summary>Source from which the game was installed on a phone.</summary>
public enum iOSAppDistributor
{
    None,
    AppStore,
    TestFlight,
    Other,
    Website,
    Unknown,
    Error,
    Unavailable,
    EpicGamesStore,
}

public static class iOSAppDistributorHelper
{
    static readonly Dictionary<string, iOSAppDistributor> AppDistributors = new()
    {
        ["com.epicgames.store"] = iOSAppDistributor.EpicGamesStore,
    };

    /// <param name="text">Identifier of a distributor, or the name of an enum member, ignoring case.</param>
    public static iOSAppDistributor ToAppDistributor(string text)
    {
        if (AppDistributors.TryGetValue(text, out var known))
            return known;
        return Enum.GetValues<iOSAppDistributor>()
            .FirstOrDefault(
                member => text.Equals($"{member}", StringComparison.OrdinalIgnoreCase),
                iOSAppDistributor.Other
            );
    }

    public static bool IsEGS(this iOSAppDistributor distributor) => distributor == iOSAppDistributor.EpicGamesStore;
}
