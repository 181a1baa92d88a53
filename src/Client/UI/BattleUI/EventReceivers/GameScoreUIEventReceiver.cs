/*
 * Holds the newest score for the HUD and hands it out as a plain event with each score update,
 * while the win condition and the multiplier are offered as observable properties. The multiplier
 * is updated by a separate call and isn't part of the score model.
 */
using Pexa.Common.Score;
using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

public interface IGameScoreUIEventReceiver
{
    /// <summary>Raised at each update, even if nothing has changed.</summary>
    event Action<GameScoreModel>? GameScoreInfo;
    GameScoreModel GameScore { get; }

    /// <summary>Current score multiplier; the default value means that there is none.</summary>
    IObservable<ScoreMultiplierByPlaytime> OnMultiplierUpdate { get; }
    IReadOnlyObservableProperty<UIWinCondition> WinCondition { get; }
}

public sealed class GameScoreUIEventReceiver : SceneBehaviour, IGameScoreUIEventReceiver
{
    readonly ObservableProperty<ScoreMultiplierByPlaytime> _onMultiplierUpdate = new();
    readonly ObservableProperty<UIWinCondition> _winCondition = new();

    public event Action<GameScoreModel>? GameScoreInfo;

    /// <summary>
    /// Lets a listener who subscribes between two updates read the last score; it is the default
    /// value before the first.
    /// </summary>
    public GameScoreModel GameScore { get; private set; }
    public IObservable<ScoreMultiplierByPlaytime> OnMultiplierUpdate => _onMultiplierUpdate;
    public IReadOnlyObservableProperty<UIWinCondition> WinCondition => _winCondition;

    public void UpdateGameScore(in GameScoreModel scoreInfo)
    {
        // The win condition and the stored score are both set before GameScoreInfo is raised, so
        // its handlers find them in agreement.
        _winCondition.Value = scoreInfo.WinCondition;
        GameScore = scoreInfo;
        GameScoreInfo?.Invoke(scoreInfo);
    }

    public void UpdateMultiplier(in ScoreMultiplierByPlaytime data) => _onMultiplierUpdate.Value = data;
}
