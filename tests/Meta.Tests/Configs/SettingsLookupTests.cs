/*
 * Builds small configuration tables in memory, without a session, and looks up entries they lack.
 * LoggedErrors is opened first in each test, so its lines tell a silent fallback from one that is
 * reported. The lookups differ in what they give back: the default entry, another entry of the
 * table, an empty string or nothing at all.
 */
using Pexa.Common.Types;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using AppLovin = Pexa.Meta.Configs.Settings.AdvertisingSettings.AppLovinSettings;

namespace Pexa.Meta.Tests;

/// <summary>Tests what the tables of the configuration return if an entry is missing.</summary>
public class SettingsLookupTests
{
    [Fact]
    public void A_server_with_keys_of_its_own_takes_none_of_the_common_ones()
    {
        using var errors = new LoggedErrors();
        // "test" has keys for android only. Its ios lookup gives null although "default" has one,
        // while "live", which has no table, gets "fruit" from the default.
        var tables = new Dictionary<string, Dictionary<string, AppLovin>>
        {
            ["default"] = new() { ["android"] = new("common", "unit"), ["ios"] = new("fruit", "unit") },
            ["test"] = new() { ["android"] = new("own", "unit") },
        };
        var settings = new AdvertisingSettings(tables);
        string?[] keys =
        [
            settings.GetAppLovinSettings("test", "android")?.SdkKey,
            settings.GetAppLovinSettings("test", "ios")?.SdkKey,
            settings.GetAppLovinSettings("live", "ios")?.SdkKey,
        ];
        Assert.Equal(["own", null, "fruit"], keys);
        Assert.Empty(errors.Lines);

        // Without the default table even an entry that exists is not returned, and one error is
        // logged. The settings see the removal because they read the same dictionary.
        tables.Remove("default");
        Assert.Null(settings.GetAppLovinSettings("test", "android"));
        Assert.Single(errors.Lines);
    }

    [Fact]
    public void A_payment_system_without_a_multiplier_gets_the_default_one_and_an_error()
    {
        using var errors = new LoggedErrors();
        var multipliers = new AppsflyerRevenueMultiplier(new() { ["Default"] = "0.7", ["Steam"] = "0.8" });

        Assert.True(multipliers.TryGetMultiplier(PaymentSystemType.Steam, out var steam));
        Assert.Empty(errors.Lines);
        // Counts as found, with the default "0.7", but logs an error.
        Assert.True(multipliers.TryGetMultiplier(PaymentSystemType.UMoney, out var other));
        Assert.Equal(("0.8", "0.7"), (steam, other));
        Assert.Single(errors.Lines);
        // With no default either, the lookup fails. It stands after the error count, so anything
        // it logs does not matter there.
        Assert.False(new AppsflyerRevenueMultiplier([]).TryGetMultiplier(PaymentSystemType.Steam, out _));
    }

    [Fact]
    public void A_table_without_the_entry_names_it_in_the_log()
    {
        using var errors = new LoggedErrors();
        SerializedSceneHash known = new() { x = 1 },
            strange = new() { w = 1 };
        // The same scene is listed twice and the later entry wins; an unlisted scene gives an
        // empty string and an error.
        var maps = new MetaMapConfig([new(known, "old"), new(known, "new")]);
        Assert.Equal(("new", ""), (maps.HashToId(known), maps.HashToId(strange)));

        var blur = new ScreenshotConfig.Settings { Type = ScreenshotType.PopupBlurBackground };
        // Sharing is not configured, so the one kind that is there is returned, and the error
        // names the missing one.
        Assert.Same(blur, new ScreenshotConfig { Kinds = [blur] }.GetConfig(ScreenshotType.Sharing));

        var settings = new GameSettings { CameraShake = { ["Desktop"] = new() { Multiplier = 2 } } };
        // The lookup is for Mobile, as the last error shows, and gets the Desktop preset instead.
        Assert.Equal(2, settings.GetCameraShakePreset().Multiplier);

        // Assert.Collection wants exactly these three errors, in the order of the lookups above.
        Assert.Collection(
            errors.Lines,
            line => Assert.EndsWith("Check MetaMapConfig to fix.", line),
            line => Assert.Equal("Config Sharing not found.", line),
            line => Assert.Equal("There is no camera shake preset Mobile", line)
        );
    }
}
