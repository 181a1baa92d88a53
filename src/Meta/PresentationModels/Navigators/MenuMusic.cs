using Engine.Audio;
using Pexa.Meta.Platform.Audio;

namespace Pexa.Meta.PresentationModels;

/// <summary>Plays the music of the menus, from the sign-in on and whatever page is open. During a match it plays on
/// unheard, so that the player comes back to another part of it.</summary>
public sealed class MenuMusic(AudioReadyProvider audio, ISceneHistoryHolder scenes, SoundMixer mixer)
    : IInitializable,
        IDisposable
{
    EventInstance? _music;
    IDisposable? _sceneSubscription;

    public void Initialize() =>
        _sceneSubscription = audio
            .IsReady.Where(isReady => isReady)
            .Take(1)
            .SelectMany(_ => scenes.CurrentSceneObservable)
            .Subscribe(scene => SetHeard(scene is EnterPointSceneLoader.SceneName or MetaSceneLoader.SceneName));

    public void Dispose()
    {
        _sceneSubscription?.Dispose();
        _music?.Stop();
    }

    void SetHeard(bool isHeard)
    {
        if (_music == null && isHeard)
        {
            _music = mixer.Create("music/menu");
            _music?.Start();
        }
        _music?.Volume = isHeard ? 1 : 0;
    }
}
