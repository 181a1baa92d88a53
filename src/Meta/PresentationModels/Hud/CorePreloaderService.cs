using Engine.Audio;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Messages;
using Pexa.Meta.Configs;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows the loading screen that the match requests, and mutes the match behind it.</summary>
public sealed class CorePreloaderService(
    IPreloaderEventReceiver receiver,
    IPreloaderProvider preloader,
    MetaMapConfig maps,
    SoundMixer sound
) : IInitializable, IDisposable
{
    readonly SerialDisposable _stateSubscription = new();
    readonly SerialDisposable _readySubscription = new();
    CorePreloaderState _state;

    public void Initialize()
    {
        Mute(true);

        // A match that fails while it loads must not leave its loading screen in front of the notice.
        _stateSubscription.Disposable = receiver
            .PreloaderState.TakeUntil(MessageBroker.Default.Receive<StopClientGameMessage>())
            .Subscribe(GoTo, () => GoTo(CorePreloaderState.None));
    }

    public void Dispose()
    {
        Mute(false);
        _stateSubscription.Dispose();
        _readySubscription.Dispose();
    }

    void GoTo(CorePreloaderState state)
    {
        if (state == _state)
            return;
        _state = state;
        Log.Info($"[Preloader] Go to state: {state}");
        Mute(state != CorePreloaderState.None);
        preloader.Hide();

        // A map selection that is interrupted never becomes ready, and would delay the battle for ever.
        _readySubscription.Disposable = null;
        receiver.SetClientPreparationState(true);
        switch (state)
        {
            case CorePreloaderState.None:
                break;
            case CorePreloaderState.BasicPreloader:
                preloader.ShowBasicPreloader();
                break;
            case CorePreloaderState.LevelSelectPreloader:
                ShowLevelSelect();
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(state), state, null);
        }
    }

    /// <summary>Shows how the map is chosen. The battle waits until the chosen map has been shown.</summary>
    void ShowLevelSelect()
    {
        receiver.SetClientPreparationState(false);
        List<string> pool = [.. receiver.GetLevelSelectMapPool().Select(map => maps.HashToId(new(map)))];
        foreach (var map in pool)
            Log.Info($"[LevelSelect] map in pool: {map}");

        preloader.ShowLevelSelectPreloader(
            maps.HashToId(new(receiver.GetLevelSelectSelectedMap())),
            pool,
            receiver.IsLevelLoaded,
            receiver.LastStage ? LevelSelectState.Last : LevelSelectState.Default,
            receiver.StagePlayers
        );
        _readySubscription.Disposable = preloader
            .CurrentPreloader.Value!.IsReady.Where(isReady => isReady)
            .Subscribe(_ =>
            {
                Mute(false);
                receiver.SetClientPreparationState(true);
            });
    }

    /// <summary>Mutes all groups of sounds. Their volumes stay as they are, because the
    /// player may change them during the match.</summary>
    void Mute(bool isMuted)
    {
        foreach (var group in Enum.GetValues<SoundGroup>())
            sound.Mute(group, isMuted);
    }
}
