/*
 * Pins down how the host, the store name and short texts from the device are interpreted. The
 * first three tests check one row at a time against a helper, with no shared state. The last one
 * sends a message through iOSBridge and looks at which line comes out, the listener's or an error.
 */
using Kestro.Libs.Platform;

namespace Pexa.Meta.Tests;

public sealed class StoreVariantTests
{
    /// <summary>
    /// The name alone doesn't settle purity: Linux with "AndroidChina" and Android without a store
    /// both give "Android", but only the latter is pure.
    /// </summary>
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

    /// <summary>
    /// The mark may stand at either end, but "_cheets", with nothing before the underscore, doesn't
    /// count.
    /// </summary>
    [Theory]
    [InlineData("kevin_cheets", true)]
    [InlineData("cheets_kevin", true)]
    [InlineData("_cheets", false)]
    [InlineData("cheets", false)]
    public void A_laptop_is_told_from_a_phone_by_its_name(string device, bool isLaptop) =>
        Assert.Equal(isLaptop, AndroidPlatformHelper.IsChromebook(device));

    [Theory]
    [InlineData("ready", "ready:")]
    [InlineData("ready()", "ready:")]
    [InlineData("ready(a (b) c)", "ready:a (b) c")]
    [InlineData("ready(", "iOSBridge error: cant find passed string in tag: ready(")]
    [InlineData(")ready(", "iOSBridge error: cant find passed string in tag: )ready(")]
    [InlineData("other(a)", "iOSBridge error: cant find tag: other")]
    public void A_message_of_the_phone_reaches_the_listener_of_its_tag(string message, string heard)
    {
        using var errors = new LoggedErrors();
        var bridge = new iOSBridge();
        // The listener writes into the list that also gathers logged errors, so one comparison
        // shows that exactly one of the two happened.
        bridge.addCallback("ready", text => errors.Lines.Add($"ready:{text}"));

        // A single parenthesis is enough for callString, so the malformed "ready(" is tested there
        // too.
        if (message.AsSpan().ContainsAny('(', ')'))
            bridge.callString(message);
        else
            bridge.call(message);

        Assert.Equal([heard], errors.Lines);
    }
}
