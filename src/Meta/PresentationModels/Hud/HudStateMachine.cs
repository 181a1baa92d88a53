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

/// <summary>Decides what the HUD shows at each moment of a match. Results stay on the
/// screen for as long as they take to read.</summary>
public sealed class HudStateMachine(GamePlayUIStatesConfig config) : IDisposable
{
    readonly ReactiveProperty<GameFlowUiState> _state = new();
    double? _hidePassedRoundResultTime;
    double? _hideRoundOverResultTime;
    double? _hideResultTime;

    public IReadOnlyReactiveProperty<GameFlowUiState> State => _state;

    /// <param name="hasWinner">Whether anybody has passed the round.</param>
    /// <param name="now">Seconds on the game's clock.</param>
    public void Update(in GameFlowViewModel flow, bool isAlive, bool hasWinner, double now) =>
        _state.Value = Next(flow, isAlive, hasWinner, now);

    public void Dispose() => _state.Dispose();

    GameFlowUiState Next(in GameFlowViewModel flow, bool isAlive, bool hasWinner, double now)
    {
        var isRoundOver = flow.State is GameFlowState.RoundIsOver or GameFlowState.GameIsOver;

        // The scene has begun, so the results have been read. They must not return and cover it.
        if (isRoundOver && _state.Value == GameFlowUiState.ShowQualificationScene)
            return GameFlowUiState.ShowQualificationScene;
        if (flow.State == GameFlowState.RoundIsOver)
            return AfterRound(flow, hasWinner, now);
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

    GameFlowUiState AfterRound(in GameFlowViewModel flow, bool hasWinner, double now)
    {
        var isLabelRead = IsTimeExpired(ref _hideRoundOverResultTime, config.ShowShortRoundResultLabelTime, now);
        var isResultRead = IsTimeExpired(ref _hideResultTime, config.ShowFullResultTime, now);
        if (!isLabelRead)
            return isResultRead ? _state.Value : GameFlowUiState.ShortRoundResult;

        // A match that nobody wins has no scene at its end, so nothing has to be waited for.
        var isSceneReady =
            flow.InterRoundSceneState.CurrentPhase == InterRoundSceneState.Phase.Play
            || flow.ResultModel.LastRound && !hasWinner;
        return isResultRead && isSceneReady ? GameFlowUiState.ShowQualificationScene : GameFlowUiState.ShowRoundResult;
    }

    /// <summary>Returns true when the seconds have passed since the first call, which sets the deadline.</summary>
    static bool IsTimeExpired(ref double? deadline, float seconds, double now)
    {
        deadline ??= now + seconds;
        return now >= deadline;
    }
}
