using Engine.Audio;
using Engine.Entities;
using Pexa.Utils.Reactive;

namespace Pexa.Meta.Platform.Audio;

public sealed class AudioReadyProvider
{
    readonly ObservableProperty<bool> _isReady = new();

    public IReadOnlyObservableProperty<bool> IsReady => _isReady;

    /// <summary>Is called when all sound banks are loaded.</summary>
    public void Enable() => _isReady.Value = true;
}

public interface IMetaAudioPlayer
{
    /// <summary>Plays a sound. Nothing happens before the sounds are loaded.</summary>
    void PlayOneShotSound(Hash128 sound);
}

public sealed class MetaAudioPlayer(AudioReadyProvider ready, SoundMixer mixer) : IMetaAudioPlayer
{
    public void PlayOneShotSound(Hash128 sound)
    {
        if (ready.IsReady.Value)
            mixer.Play(sound);
    }
}
