using Engine.Entities;
using Engine.Scenes;

namespace Engine.Audio;

/// <summary>A sound on an object of a view. It stops when the object is hidden.</summary>
public sealed class SoundEmitter : SceneBehaviour
{
    SoundMixer? mixer;
    EventInstance? instance;

    public Hash128 Sound { get; set; }
    public bool PlaysOnEnable { get; set; }
    public bool IsPlaying => instance is { State: PlaybackState.Starting or PlaybackState.Playing };

    public void SetDependency(SoundMixer mixer) => this.mixer = mixer;

    /// <summary>Plays the sound from the beginning.</summary>
    public void Play()
    {
        Stop();
        instance = (
            mixer
            ?? throw new InvalidOperationException(
                $"The sound on '{Object}' was given no mixer: make the view by a container."
            )
        ).Create(Sound);
        instance?.Start();
    }

    public void SetParameter(string name, float value) => instance?.SetParameter(name, value);

    public void Stop() => instance?.Stop();

    protected internal override void OnEnabled()
    {
        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisabled() => Stop();

    protected internal override void OnCopied() => instance = null;
}
