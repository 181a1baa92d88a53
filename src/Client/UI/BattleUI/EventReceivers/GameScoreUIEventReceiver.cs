using Pexa.Common.Score;
using Pexa.Utils.Reactive;

namespace Pexa.Client.UI.BattleUI;

public interface IGameScoreUIEventReceiver
{
    /// <summary>With each push, changed or not.</summary>
    event Action<GameScoreModel>? GameScoreInfo;
    GameScoreModel GameScore { get; }

    /// <summary>The default value stands for no multiplier.</summary>
    IObservable<ScoreMultiplierByPlaytime> OnMultiplierUpdate { get; }
    IReadOnlyObservableProperty<UIWinCondition> WinCondition { get; }
}

public sealed class GameScoreUIEventReceiver : SceneBehaviour, IGameScoreUIEventReceiver
{
    readonly ObservableProperty<ScoreMultiplierByPlaytime> _onMultiplierUpdate = new();
    readonly ObservableProperty<UIWinCondition> _winCondition = new();

    public event Action<GameScoreModel>? GameScoreInfo;

    public GameScoreModel GameScore { get; private set; }
    public IObservable<ScoreMultiplierByPlaytime> OnMultiplierUpdate => _onMultiplierUpdate;
    public IReadOnlyObservableProperty<UIWinCondition> WinCondition => _winCondition;

    public void UpdateGameScore(in GameScoreModel scoreInfo)
    {
        _winCondition.Value = scoreInfo.WinCondition;
        GameScore = scoreInfo;
        GameScoreInfo?.Invoke(scoreInfo);
    }

    public void UpdateMultiplier(in ScoreMultiplierByPlaytime data) => _onMultiplierUpdate.Value = data;
}
