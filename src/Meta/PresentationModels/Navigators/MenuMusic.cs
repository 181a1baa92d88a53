using Engine.Audio;
using Pexa.Common.Messages;
using Pexa.Meta.Platform.Audio;

namespace Pexa.Meta.PresentationModels;

/// <summary>Plays the music of the menus, from the sign-in on and whatever page is open, also on those that follow a
/// match. During a match it plays on unheard, so that the player comes back to another part of it.</summary>
public sealed class MenuMusic(AudioReadyProvider audio, ISceneHistoryHolder scenes, SoundMixer mixer)
    : IInitializable,
        IDisposable,
        ISceneLoadListener<MetaSceneLoader.Data>,
        ISceneLoadListener<CoreSceneLoader.Data>
{
    readonly CompositeDisposable _subscriptions = [];
    EventInstance? _music;

    public void Initialize()
    {
        _subscriptions.Add(
            audio
                .IsReady.Where(isReady => isReady && scenes.CurrentScene == EnterPointSceneLoader.SceneName)
                .Subscribe(_ => SetHeard(true))
        );
        _subscriptions.Add(MessageBroker.Default.Receive<StopClientGameMessage>().Subscribe(_ => SetHeard(true)));
    }

    public void OnSceneLoading(MetaSceneLoader.Data data) => SetHeard(true);

    public void OnSceneLoading(CoreSceneLoader.Data data) => SetHeard(false);

    public void Dispose()
    {
        _subscriptions.Dispose();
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
