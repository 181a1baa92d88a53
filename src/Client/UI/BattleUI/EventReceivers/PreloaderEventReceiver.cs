using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

public enum CorePreloaderState
{
    None,
    BasicPreloader,
    LevelSelectPreloader,
}

public interface IPreloaderEventReceiver
{
    IReadOnlyObservableProperty<CorePreloaderState> PreloaderState { get; }
    IReadOnlyObservableProperty<bool> IsLevelLoaded { get; }

    /// <summary>While false, the battle does not open.</summary>
    bool IsClientPrepared { get; }
    bool LastStage { get; }

    /// <summary>How many play the stage that is loaded.</summary>
    int StagePlayers { get; }

    void ShowBasicPreloader();
    void HidePreloader();
    void ShowLevelSelectPreloader(Hash128 selectedMap, IReadOnlyList<Hash128> mapPool);

    /// <summary>Says what is loaded, before a preloader is shown for it.</summary>
    void SetStage(bool isLast, int players);

    /// <summary>Refilled in each frame: copy what you keep. A map's hash is that of its name.</summary>
    IReadOnlyList<Hash128> GetLevelSelectMapPool();
    Hash128 GetLevelSelectSelectedMap();
    void SetClientPreparationState(bool state);
    void SetLevelLoadedState(bool isLoaded);
}

public sealed class PreloaderEventReceiver : SceneBehaviour, IPreloaderEventReceiver
{
    readonly ObservableProperty<CorePreloaderState> _preloaderState = new();
    readonly ObservableProperty<bool> _isLevelLoaded = new();
    Hash128 _levelSelectSelectedMap;
    IReadOnlyList<Hash128> _levelSelectMapPool = [];

    public IReadOnlyObservableProperty<CorePreloaderState> PreloaderState => _preloaderState;
    public IReadOnlyObservableProperty<bool> IsLevelLoaded => _isLevelLoaded;
    public bool IsClientPrepared { get; private set; } = true;
    public bool LastStage { get; private set; }
    public int StagePlayers { get; private set; }

    public void ShowBasicPreloader() => _preloaderState.Value = CorePreloaderState.BasicPreloader;

    public void HidePreloader() => _preloaderState.Value = CorePreloaderState.None;

    public void SetStage(bool isLast, int players)
    {
        LastStage = isLast;
        StagePlayers = players;
    }

    public void ShowLevelSelectPreloader(Hash128 selectedMap, IReadOnlyList<Hash128> mapPool)
    {
        _levelSelectMapPool = mapPool;
        _levelSelectSelectedMap = selectedMap;
        _preloaderState.Value = CorePreloaderState.LevelSelectPreloader;
    }

    public IReadOnlyList<Hash128> GetLevelSelectMapPool() => _levelSelectMapPool;

    public Hash128 GetLevelSelectSelectedMap() => _levelSelectSelectedMap;

    public void SetClientPreparationState(bool state) => IsClientPrepared = state;

    public void SetLevelLoadedState(bool isLoaded) => _isLevelLoaded.Value = isLoaded;
}
