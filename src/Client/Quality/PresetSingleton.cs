namespace Pexa.Client.Quality;

/// <summary>Singleton with the effects on characters that players can switch off for more speed.</summary>
public struct PresetSingleton : IComponent
{
    public bool EnableDecalShadows;
    public ClothPresetSettings ClothSettings;
}

public readonly record struct ClothPresetSettings(bool EnableCloth, int ClothFrequency, int ClothMaxSimulationPerFrame);

/// <summary>Request to read the quality settings again.</summary>
public struct UpdatePresetRequest : IComponent;

/// <summary>Singleton that reads stored whole numbers by key, with a default for missing ones. A world without it uses
/// the defaults.</summary>
public sealed class QualityPreferences(Func<string, int, int> read) : IComponent
{
    public int Read(string key, int defaultValue) => read(key, defaultValue);
}
