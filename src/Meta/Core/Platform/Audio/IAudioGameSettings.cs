namespace Pexa.Meta.Platform.Audio;

public enum VolumeType
{
    Master,
    Music,
    Sfx,
    Voice,
}

/// <summary>The player's volume settings, from 0 to 100.</summary>
public interface IAudioGameSettings
{
    int GetVolume(VolumeType type);

    void SetVolume(VolumeType type, int value);

    /// <summary>Mutes or unmutes without changing the stored volume.</summary>
    void SetMuteVolume(VolumeType type, bool muteVolume);
}
