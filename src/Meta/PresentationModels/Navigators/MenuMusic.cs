using Engine.Audio;
using Pexa.Common.Messages;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Audio;

namespace Pexa.Meta.PresentationModels;

/// <summary>Plays the music of the menus, from the sign-in on and whatever page is open, also on those that follow a
/// match. During a match it plays on unheard, so that the player comes back to another part of it. The lobby and the
/// pages beyond it have a tune each; both play in step, and one is heard.</summary>
public sealed class MenuMusic(AudioReadyProvider audio, ISceneHistoryHolder scenes, SoundMixer mixer)
    : IInitializable,
        IDisposable,
        ISceneLoadListener<MetaSceneLoader.Data>,
        ISceneLoadListener<CoreSceneLoader.Data>,
        IOpenModuleListener
{
    readonly CompositeDisposable _subscriptions = [];
    EventInstance? _lobby,
        _beyond;
    bool _isHeard,
        _isBeyond;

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

    public void SetModule(ModuleName? name)
    {
        _isBeyond = name is not (null or ModuleName.Lobby);
        SetHeard(_isHeard);
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _lobby?.Stop();
        _beyond?.Stop();
    }

    void SetHeard(bool isHeard)
    {
        _isHeard = isHeard;
        var isNew = _lobby == null && isHeard;
        if (isNew)
        {
            _lobby = mixer.Create("music/menu");
            _beyond = mixer.Create("music/stroll");
        }
        _lobby?.Volume = isHeard && !_isBeyond ? 1 : 0;
        _beyond?.Volume = isHeard && _isBeyond ? 1 : 0;
        if (!isNew || _lobby == null)
            return;
        _lobby.Start();
        _beyond?.StartWith(_lobby);
    }
}
