using Pexa.Common.Network;
using Pexa.Common.RPC;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the state of the match to the HUD. The last state is always <see cref="GameFlowState.GameIsOver"/>,
/// at the latest when the world is disposed.</summary>
public interface IGameFlowEventReceiver
{
    event Action<NetworkError>? NetworkError;

    /// <summary>Raised in each frame, even if nothing has changed.</summary>
    event Action<GameFlowViewModel>? UpdateGameFlowViewModel;

    /// <summary>Raised when the state changes, after <see cref="GameFlowModel"/> has been updated.</summary>
    event Action<GameFlowState>? OnUpdateGameFlowState;

    GameFlowViewModel GameFlowModel { get; }
    int LastWonRound { get; }

    /// <summary>Tells the server that the local player is ready for the round.</summary>
    void SetReady();
}

public sealed class GameFlowEventReceiver : SceneBehaviour, IGameFlowEventReceiver
{
    World? _world;

    public event Action<NetworkError>? NetworkError;
    public event Action<GameFlowViewModel>? UpdateGameFlowViewModel;
    public event Action<GameFlowState>? OnUpdateGameFlowState;

    public GameFlowViewModel GameFlowModel { get; private set; }
    public int LastWonRound { get; private set; }

    public void Init(World world) => _world = world;

    public void UpdateView(in GameFlowViewModel viewModel)
    {
        var previous = GameFlowModel.State;
        if (previous == GameFlowState.GameIsOver)
            return;
        GameFlowModel = viewModel;
        UpdateGameFlowViewModel?.Invoke(viewModel);
        if (viewModel.State == previous)
            return;
        OnUpdateGameFlowState?.Invoke(viewModel.State);
        if (viewModel.ResultModel.IsPlayerPassed)
            LastWonRound = Math.Max(LastWonRound, viewModel.Round);
    }

    public void OnError(NetworkError error) => NetworkError?.Invoke(error);

    public void SetReady()
    {
        if (_world is { IsDisposed: false })
            _world.CreateRpcCommandRequest(new ReadyRpc());
    }
}
