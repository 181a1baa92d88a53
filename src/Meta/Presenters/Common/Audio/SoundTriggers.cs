namespace Pexa.Meta.Presenters.Common;

public abstract class BaseSoundTrigger : UIElementBase
{
    IMetaAudioPlayer _audioPlayer = null!;
    ButtonSoundsConfig _buttonSoundsConfig = null!;
    Hash128? _clickSound;

    public ClickSoundType ClickSoundType { get; set; }

    /// <summary>Played instead of the sound of <see cref="ClickSoundType"/>, if it is set.</summary>
    public Hash128 OverrideSound { get; set; }

    public void SetDependency(IMetaAudioPlayer audioPlayer, ButtonSoundsConfig buttonSoundsConfig)
    {
        _audioPlayer = audioPlayer;
        _buttonSoundsConfig = buttonSoundsConfig;
    }

    public void SwitchSound(Hash128 sound) => _clickSound = sound;

    public void SwitchSound(ClickSoundType type) => _clickSound = _buttonSoundsConfig.GetSound(type);

    public void PlayOnClickSound() =>
        _audioPlayer.PlayOneShotSound(
            _clickSound ?? (OverrideSound.IsEmpty ? _buttonSoundsConfig.GetSound(ClickSoundType) : OverrideSound)
        );
}

/// <summary>Plays a sound when its button is clicked, by pointer, key or pad.</summary>
public sealed class SoundButton : BaseSoundTrigger
{
    public Button? Button { get; set; }

    protected override void OnEnabled()
    {
        if (Button == null)
            Log.Error("Button component not found!", this);
        else
            OnDisableDisposables.Add(Button.Clicked.Subscribe(_ => PlayOnClickSound()));
    }
}

/// <summary>Plays a sound when the pointer is pressed on its object.</summary>
public sealed class SoundTrigger : BaseSoundTrigger, IPointerDown
{
    public void OnPointerDown(PointerData pointer) => PlayOnClickSound();
}
