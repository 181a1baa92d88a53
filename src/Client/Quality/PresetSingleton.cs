namespace Pexa.Client.Quality;

/// <summary>The effects on characters that players can switch off to save time.</summary>
public struct PresetSingleton : IComponent
{
    public bool EnableDecalShadows;
    public ClothPresetSettings ClothSettings;
}

public readonly record struct ClothPresetSettings(bool EnableCloth, int ClothFrequency, int ClothMaxSimulationPerFrame);

/// <summary>Asks for the preferences to be read again.</summary>
public struct UpdatePresetRequest : IComponent;

/// <summary>The player's stored whole numbers: by key, with what counts where nothing is stored. A world without it goes by the
/// defaults.</summary>
public sealed class QualityPreferences(Func<string, int, int> read) : IComponent
{
    public int Read(string key, int otherwise) => read(key, otherwise);
}
