/*
 * Turns pointer events on an object into one-shot sounds. Enter and press sounds play at once; a
 * release picks its sound by whether the pointer is still over the object, and plays it after a
 * delay in a routine. Two flags carry this state between the events. SetDependency must be called
 * before a sound is played, and before OnAwake if HoverSound is empty.
 */
using System.Collections;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Plays a sound for each thing that the pointer does on its object.</summary>
public sealed class SoundButtonDefault : SceneBehaviour, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    IMetaAudioPlayer _audioPlayer = null!;
    ButtonSoundsConfig _buttonSoundsConfig = null!;
    bool _isPointerOver,
        _isPressed;

    public Hash128 PressSound { get; set; }
    public Hash128 HoverSound { get; set; }

    /// <summary>Played when the pointer is released on the object.</summary>
    public Hash128 ActionSound { get; set; }

    /// <summary>Played when the pointer is released elsewhere.</summary>
    public Hash128 ReleaseSound { get; set; }
    /// <summary>
    /// In seconds; it delays ActionSound as well as ReleaseSound.
    /// </summary>
    public float ReleaseSoundDelay { get; set; } = 0.1f;

    public void SetDependency(IMetaAudioPlayer audioPlayer, ButtonSoundsConfig buttonSoundsConfig)
    {
        _audioPlayer = audioPlayer;
        _buttonSoundsConfig = buttonSoundsConfig;
    }

    public void PlayOnClickSound(Hash128 sound)
    {
        if (!sound.IsEmpty)
            _audioPlayer.PlayOneShotSound(sound);
    }

    public void PlaySoundWithDelay(Hash128 sound, float delay)
    {
        // Nothing is started for an empty sound or while the object is not running.
        if (IsRunning && !sound.IsEmpty)
            StartRoutine(Play());

        IEnumerator Play()
        {
            yield return Seconds(delay);
            PlayOnClickSound(sound);
        }
    }

    public void OnPointerEnter(PointerData pointer)
    {
        _isPointerOver = true;
        // A page may also have opened under a resting pointer.
        if (pointer.Delta != default)
            PlayOnClickSound(HoverSound);
    }

    public void OnPointerExit(PointerData pointer) => _isPointerOver = false;

    public void OnPointerDown(PointerData pointer)
    {
        _isPressed = true;
        PlayOnClickSound(PressSound);
    }

    public void OnPointerUp(PointerData pointer)
    {
        // A release counts only after a press on this object, so a press begun elsewhere and
        // released here is silent.
        if (_isPressed)
            PlaySoundWithDelay(_isPointerOver ? ActionSound : ReleaseSound, ReleaseSoundDelay);
        _isPressed = false;
    }

    protected override void OnAwake()
    {
        if (HoverSound.IsEmpty)
            HoverSound = _buttonSoundsConfig.GetSound(ClickSoundType.Hover);
    }
}
