/*
 * Provides leaderboard rows in two forms behind one interface. The live row gets its score, place
 * and finish flag through UpdateScore, derives its visual state from them in GetState, and then
 * raises OnUpdate. The result row takes its values once and keeps them. Which rule decides the
 * visual state depends on the win condition that the live row was created with.
 */
using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

/// <summary>One row of a leaderboard: a player or a team.</summary>
public interface ILeaderboardPlayerLabelPresentationModel : IPoolablePresentationModel
{
    ILabelModel NameLabel { get; }

    /// <summary>Null in a row that shows no score.</summary>
    IReadOnlyReactiveProperty<int>? Score { get; }

    /// <summary>The rank in the round, from 1.</summary>
    IReadOnlyReactiveProperty<int> Place { get; }
    IReadOnlyReactiveProperty<LeaderboardPlayerLabelState> State { get; }
    IObservable<Unit> OnUpdate { get; }
    int MaxScore { get; }
    bool ShowMaxScore { get; }
    bool LocalPlayer { get; }

    /// <summary>The team's colour. Null for a single player.</summary>
    Color? Color { get; }
}

public sealed class LeaderboardPlayerLabelPresentationModel : ILeaderboardPlayerLabelPresentationModel, IDisposable
{
    readonly ReactiveProperty<int> _score;
    readonly ReactiveProperty<int> _place;
    readonly ReactiveProperty<LeaderboardPlayerLabelState> _state;
    readonly ReactiveEvent<Unit> _onUpdate = new();
    readonly CoreLeaderboardConfig _config;
    readonly UIWinCondition _winCondition;
    readonly int _teamsToPass;
    /// <summary>
    /// Has no observable of its own; a change shows only through State and OnUpdate. It is false
    /// until UpdateScore says otherwise, so the first state is that of an unfinished row.
    /// </summary>
    bool _isFinished;

    public LeaderboardPlayerLabelPresentationModel(
        int maxScore,
        ILabelModel nameLabel,
        int initialScore,
        int initialPlace,
        bool localPlayer,
        CoreLeaderboardConfig config,
        bool showMaxScore,
        UIWinCondition winCondition,
        int teamsToPass,
        Color? color
    )
    {
        MaxScore = maxScore;
        NameLabel = nameLabel;
        LocalPlayer = localPlayer;
        ShowMaxScore = showMaxScore;
        Color = color;
        _config = config;
        _winCondition = winCondition;
        _teamsToPass = teamsToPass;
        _score = new(initialScore);
        _place = new(initialPlace);
        // Comes last because GetState reads the score, the place, the maximum score, the config
        // and the win condition, all of which must be set by then.
        _state = new(GetState());
    }

    public PoolableComponentType Type => PoolableComponentType.LeaderboardPlayerLabel;
    public ILabelModel NameLabel { get; }
    public IReadOnlyReactiveProperty<int> Score => _score;
    public IReadOnlyReactiveProperty<int> Place => _place;
    public IReadOnlyReactiveProperty<LeaderboardPlayerLabelState> State => _state;
    public IObservable<Unit> OnUpdate => _onUpdate;
    public int MaxScore { get; }
    public bool ShowMaxScore { get; }
    public bool LocalPlayer { get; }
    public Color? Color { get; }

    public void UpdateScore(int score, int place, bool isFinished)
    {
        // The finish flag is compared too, since it can change the state in a co-op race while
        // score and place stay the same.
        if (score == _score.Value && place == _place.Value && isFinished == _isFinished)
            return;
        _place.Value = place;
        _score.Value = score;
        _isFinished = isFinished;
        // Worked out after all three values are stored, as GetState reads the fields and would
        // otherwise return the state for the old ones.
        _state.Value = GetState();
        // Raised last, so that listeners find score, place and state already matching.
        _onUpdate.Raise();
    }

    public void Dispose()
    {
        _score.Dispose();
        _place.Dispose();
        _state.Dispose();
    }

    /// <summary>
    /// The order of the checks matters: a win condition with both flags counts as a co-op race,
    /// where only finishing matters. With Timer the place decides: if 3 teams pass, place 3 gets
    /// the cup and place 4 the default look. In other rounds the config compares the score with the
    /// maximum.
    /// </summary>
    LeaderboardPlayerLabelState GetState()
    {
        if (_winCondition.HasAny(UIWinCondition.CoopRace))
            return _config.GetCoopRaceState(_isFinished);
        if (_winCondition.HasAny(UIWinCondition.Timer))
            return _place.Value <= _teamsToPass ? LeaderboardPlayerLabelState.Cup : LeaderboardPlayerLabelState.Default;
        // A score below zero is treated as 0 for choosing the state; the Score property still
        // shows the real value.
        return _config.GetState(Math.Max(0, _score.Value), MaxScore);
    }
}

/// <summary>A row that never changes, for the screens after a match.</summary>
public sealed class ResultLeaderboardPlayerLabelPresentationModel(
    ILabelModel nameLabel,
    int place,
    int score,
    bool localPlayer,
    Color? color = null
) : ILeaderboardPlayerLabelPresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.LeaderboardPlayerLabel;
    public ILabelModel NameLabel => nameLabel;
    public IReadOnlyReactiveProperty<int> Score { get; } = new ReactiveProperty<int>(score);
    public IReadOnlyReactiveProperty<int> Place { get; } = new ReactiveProperty<int>(place);
    /// <summary>
    /// Holds the enum's default value, because a result row has no progress to express.
    /// </summary>
    public IReadOnlyReactiveProperty<LeaderboardPlayerLabelState> State =>
        new ReactiveProperty<LeaderboardPlayerLabelState>();
    /// <summary>
    /// Emits once to each subscriber and completes, so a view that draws its row on OnUpdate still
    /// draws this one.
    /// </summary>
    public IObservable<Unit> OnUpdate => Observable.Return(Unit.Default);
    public int MaxScore => 0;
    public bool ShowMaxScore => false;
    public bool LocalPlayer => localPlayer;
    public Color? Color => color;
}
