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

    /// <summary>Whether the client is ready; the battle doesn't open before.</summary>
    bool IsClientPrepared { get; }
    bool LastStage { get; }

    /// <summary>Number of players in the stage that is loaded.</summary>
    int StagePlayers { get; }

    void ShowBasicPreloader();
    void HidePreloader();
    void ShowLevelSelectPreloader(Hash128 selectedMap, IReadOnlyList<Hash128> mapPool);

    /// <summary>Describes the stage that is loaded. Call it before a preloader is shown.</summary>
    void SetStage(bool isLast, int players);

    /// <summary>Returns the hashes of the maps' names. The list is refilled in each frame, so copy what you
    /// keep.</summary>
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
