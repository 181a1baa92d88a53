/*
 * Reads the consent test settings anew on each call and turns the region's name into an enum
 * value.
 */
namespace Pexa.Meta.Platform.Advertising;

public enum DebugGeography
{
    Disabled,
    EEA,
    NotEEA,
}

/// <summary>The region in which a consent service should assume the testers' devices.</summary>
public sealed record ConsentDebugSettings(IReadOnlyList<string> TestDeviceHashedIds, DebugGeography DebugGeography);

public interface IAdConfigProvider
{
    ConsentDebugSettings GetGoogleAdsConsentDebugSettings();
}

public sealed class AdConfigProvider(IAppSettings<AdsConsentSettings> consent) : IAdConfigProvider
{
    public ConsentDebugSettings GetGoogleAdsConsentDebugSettings()
    {
        var name = consent.Settings.DebugGeography;
        // A name that can't be parsed leaves the default value, Disabled. "EEA" is accepted, "eea"
        // logs an error because case matters, and an empty name gives Disabled silently.
        if (!Enum.TryParse(name, out DebugGeography geography) && !string.IsNullOrEmpty(name))
            Log.Error($"[AdConfigHelper] Unexpected DebugGeography {name}");
        return new(consent.Settings.TestDevices, geography);
    }
}
