/*
 * Keeps volumes in storage as whole numbers from 0 to 100 and passes them to the mixer as
 * fractions from 0 to 1. A change is stored first, and ApplyVolume then reads it back, so storage
 * remains the single source. Muting lives only in memory and overrides the stored volume without
 * changing it.
 */
using Engine.Audio;
using Pexa.Meta.Platform.Audio;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Stores the four volumes with the account, and applies them to the mixer, which accepts them even before its sounds are
/// loaded.
/// </summary>
public sealed class AudioGameSettings(IKeyRoutingVariableStorage storage, SoundMixer mixer)
    : IAudioGameSettings,
        IResetSettings,
        IInitializable,
        IDisposable
{
    public const int FullVolume = 100;

    readonly HashSet<VolumeType> _muted = [];
    IDisposable? _updates;

    public void Initialize()
    {
        // Another device may have changed the account's volumes, which come with the login.
        _updates = storage.StorageUpdate.Subscribe(_ => ApplyVolumes());
        ApplyVolumes();
    }

    public void Dispose() => _updates?.Dispose();

    /// <summary>
    /// Clamping happens on reading: a stored 130 gives 100, a stored -5 gives 0, and a missing
    /// value gives 100.
    /// </summary>
    public int GetVolume(VolumeType type) => Math.Clamp(storage.GetInt(VolumeKey(type), FullVolume), 0, FullVolume);

    public void SetVolume(VolumeType type, int value)
    {
        storage.SetValue(VolumeKey(type), value);
        storage.Save();
        ApplyVolume(type);
    }

    public void SetMuteVolume(VolumeType type, bool muteVolume)
    {
        if (muteVolume)
            _muted.Add(type);
        else
            _muted.Remove(type);
        // Unmuting needs no remembered level, since the stored volume is simply applied again.
        ApplyVolume(type);
    }

    public void ResetSettings()
    {
        // Muted types stay silent after a reset, because the set of mutes is not touched.
        foreach (var type in Enum.GetValues<VolumeType>())
            SetVolume(type, FullVolume);
    }

    void ApplyVolumes()
    {
        foreach (var type in Enum.GetValues<VolumeType>())
            ApplyVolume(type);
    }

    void ApplyVolume(VolumeType type)
    {
        // The cast keeps the fraction: 50 gives 0.5, where integer division would give 0.
        var volume = _muted.Contains(type) ? 0 : GetVolume(type) / (float)FullVolume;
        // Master is the volume of the mixer itself. It must be handled before GroupOf, whose
        // default case would turn it into Effects.
        if (type == VolumeType.Master)
            mixer.Volume = volume;
        else
            mixer[GroupOf(type)] = volume;
    }

    static SoundGroup GroupOf(VolumeType type) =>
        type switch
        {
            VolumeType.Music => SoundGroup.Music,
            VolumeType.Voice => SoundGroup.Voice,
            _ => SoundGroup.Effects,
        };

    static string VolumeKey(VolumeType type) =>
        type switch
        {
            VolumeType.Master => "masv",
            VolumeType.Music => "musv",
            VolumeType.Sfx => "sfxv",
            VolumeType.Voice => "vov",
            _ => throw new ArgumentOutOfRangeException(nameof(type)),
        };
}
