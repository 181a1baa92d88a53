/*
 * Builds the audio section with one slider for each volume. A slider starts at the stored volume
 * and hands its changes to AudioGameSettings, which stores and applies them. The effects and voice
 * sliders also play a sample, so that the player can judge the new level.
 */
using Engine.Entities;
using Pexa.Meta.Platform.Audio;

namespace Pexa.Meta.PresentationModels;

public sealed class AudioGameSettingsPresentationModel(
    IDialogDataQueue dialogs,
    AudioGameSettings settings,
    IMetaAudioPlayer audio
) : BaseSettingPresentationModel(dialogs, settings)
{
    /// <summary>Seconds for which a slider rests until a sound of its group is heard at the new volume.</summary>
    const float SliderRest = 0.25f;

    public override SettingSection Type => SettingSection.Audio;

    protected override void AddRows(SettingsBuilder rows)
    {
        Add(VolumeType.Master, "master_volume_title", "master_volume_desc");
        Add(VolumeType.Music, "music_volume_title", "music_volume_desc");
        Add(VolumeType.Sfx, "sfx_volume_title", "sfx_volume_desc", "toys/bonk");
        Add(VolumeType.Voice, "voice_volume_title", "voice_volume_desc", "voice/cheer");

        void Add(VolumeType type, string title, string description, string? sample = null)
        {
            var slider = new SliderControlModel(
                settings.GetVolume(type),
                0,
                AudioGameSettings.FullVolume,
                LabelModel.Alias(title),
                showSoundIcon: true
            );
            rows.AddSetting(slider, description, volume => settings.SetVolume(type, volume));
            // Debounce starts its wait again with each change: changes at 0, 0.1 and 0.2 seconds
            // lead to a single sound at 0.45 seconds. Sliders without a sample need no such
            // subscription.
            if (sample != null)
                rows.Keep(
                    slider.Changes.Debounce(SliderRest).Subscribe(_ => audio.PlayOneShotSound(Hash128.Of(sample)))
                );
        }
    }
}
