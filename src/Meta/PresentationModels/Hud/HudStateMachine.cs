using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;
using Pexa.Common.InterRoundScene;

namespace Pexa.Meta.PresentationModels;

public enum GameFlowUiState
{
    Startup,
    Prepare,
    CountDown,
    Play,
    ShortRoundResult,
    Spectator,
    ShowRoundResult,
    ShowQualificationScene,
    Dead,
}

/// <summary>What the HUD shows at each moment of a match. It keeps the results on the screen for as long as they take to read.</summary>
public sealed class HudStateMachine(GamePlayUIStatesConfig config) : IDisposable
{
    readonly ReactiveProperty<GameFlowUiState> _state = new();
    double? _hidePassedRoundResultTime;
    double? _hideRoundOverResultTime;
    double? _hideResultTime;

    public IReadOnlyReactiveProperty<GameFlowUiState> State => _state;

    /// <param name="now">Seconds on the game's clock.</param>
    public void Update(in GameFlowViewModel flow, bool isAlive, double now) => _state.Value = Next(flow, isAlive, now);

    public void Dispose() => _state.Dispose();

    GameFlowUiState Next(in GameFlowViewModel flow, bool isAlive, double now)
    {
        if (flow.State == GameFlowState.RoundIsOver)
            return AfterRound(flow, now);
        if (flow.State == GameFlowState.GameIsOver)
            return GameFlowUiState.ShowRoundResult;

        _hideRoundOverResultTime = null;
        _hideResultTime = null;
        if (flow.ResultModel.IsPlayerDropped)
            return GameFlowUiState.Spectator;

        switch (flow.State)
        {
            case GameFlowState.Startup or GameFlowState.Prepare:
                _hidePassedRoundResultTime = null;
                return GameFlowUiState.Prepare;
            case GameFlowState.Ready:
                return GameFlowUiState.CountDown;
            case GameFlowState.Play when flow.ResultModel.IsPlayerPassed:
                return IsTimeExpired(ref _hidePassedRoundResultTime, config.ShowShortRoundResultLabelTime, now)
                    ? GameFlowUiState.Spectator
                    : GameFlowUiState.ShortRoundResult;
            case GameFlowState.Play:
                return isAlive ? GameFlowUiState.Play : GameFlowUiState.Dead;
            default:
                throw new ArgumentOutOfRangeException(nameof(flow), flow.State, null);
        }
    }

    GameFlowUiState AfterRound(in GameFlowViewModel flow, double now)
    {
        var isLabelRead = IsTimeExpired(ref _hideRoundOverResultTime, config.ShowShortRoundResultLabelTime, now);
        var isResultRead = IsTimeExpired(ref _hideResultTime, config.ShowFullResultTime, now);
        if (!isLabelRead)
            return isResultRead ? _state.Value : GameFlowUiState.ShortRoundResult;
        return isResultRead && flow.InterRoundSceneState.CurrentPhase == InterRoundSceneState.Phase.Play
            ? GameFlowUiState.ShowQualificationScene
            : GameFlowUiState.ShowRoundResult;
    }

    /// <summary>The first question sets the deadline.</summary>
    static bool IsTimeExpired(ref double? deadline, float seconds, double now) => now >= (deadline ??= now + seconds);
}
