namespace Pexa.Meta.Platform.Audio;

public enum VolumeType
{
    Master,
    Music,
    Sfx,
    Voice,
}

/// <summary>The player's volumes, from 0 to 100.</summary>
public interface IAudioGameSettings
{
    int GetVolume(VolumeType type);

    void SetVolume(VolumeType type, int value);

    /// <summary>Leaves the stored volume as it is.</summary>
    void SetMuteVolume(VolumeType type, bool muteVolume);
}
