using Kestro.Libs.Platform;

namespace Pexa.Meta.Tests;

public sealed class StoreVariantTests
{
    [Theory]
    [InlineData(HostPlatform.Android, null, "Android", true)]
    [InlineData(HostPlatform.Android, "GooglePlayPC", "GooglePlayPC", true)]
    [InlineData(HostPlatform.Android, "AndroidChina", "AndroidChina", false)]
    [InlineData(HostPlatform.LinuxPlayer, "AndroidChina", "Android", false)]
    public void A_store_counts_only_on_its_own_platform(HostPlatform host, string? store, string name, bool isPure)
    {
        var build = new AndroidPlatformHelper(host, store);
        Assert.Equal(name, build.AndroidPlatformName);
        Assert.Equal(isPure, build.IsPureAndroid);
    }

    [Theory]
    [InlineData("com.epicgames.store", iOSAppDistributor.EpicGamesStore)]
    [InlineData("WEBSITE", iOSAppDistributor.Website)]
    [InlineData("1", iOSAppDistributor.Other)]
    public void A_distributor_is_known_by_its_identifier_or_name(string text, iOSAppDistributor expected) =>
        Assert.Equal(expected, iOSAppDistributorHelper.ToAppDistributor(text));
}
