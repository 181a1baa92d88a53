using Pexa.Meta.Platform.Audio;

namespace Pexa.Meta.PresentationModels;

public sealed class AudioGameSettingsPresentationModel(IDialogDataQueue dialogs, AudioGameSettings settings)
    : BaseSettingPresentationModel(dialogs, settings)
{
    public override SettingSection Type => SettingSection.Audio;

    protected override void AddRows(SettingsBuilder rows)
    {
        Add(VolumeType.Master, "master_volume_title", "master_volume_desc");
        Add(VolumeType.Music, "music_volume_title", "music_volume_desc");
        Add(VolumeType.Sfx, "sfx_volume_title", "sfx_volume_desc");
        Add(VolumeType.Voice, "voice_volume_title", "voice_volume_desc");

        void Add(VolumeType type, string title, string description)
        {
            var slider = new SliderControlModel(
                settings.GetVolume(type),
                0,
                AudioGameSettings.FullVolume,
                LabelModel.Alias(title),
                showSoundIcon: true
            );
            rows.AddSetting(slider, description, volume => settings.SetVolume(type, volume));
        }
    }
}
