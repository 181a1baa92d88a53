using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels.Core.SessionInfo;

public readonly record struct GameFlowData(int Round, bool PlayerPassed, bool DoesReachFinal);

/// <param name="RoundsWon">Number of the round that was being played when the player left.</param>
public readonly record struct MatchResult(int RoundsWon, bool ReachedFinal, bool Won);

/// <summary>Results of the matches that were played since the game was started.</summary>
public interface ISessionInfoProvider
{
    /// <summary>The results, the oldest first.</summary>
    IReadOnlyList<MatchResult> SessionMatchesHistory { get; }
    void StoreLastMatch();
}

public interface ISessionInfoUpdater
{
    void Update(GameFlowData data);
}

public sealed class SessionInfoProvider
    : ISessionInfoProvider,
        ISessionInfoUpdater,
        ISceneLoadListener<MetaSceneLoader.Data>
{
    readonly List<MatchResult> _matchesHistory = [];
    MatchResult? _lastMatch;

    public IReadOnlyList<MatchResult> SessionMatchesHistory => _matchesHistory;

    public void Update(GameFlowData data) =>
        _lastMatch = new MatchResult(data.Round, data.DoesReachFinal, data.DoesReachFinal && data.PlayerPassed);

    public void StoreLastMatch()
    {
        if (_lastMatch is { } match)
            _matchesHistory.Add(match);
    }

    public void OnSceneLoading(MetaSceneLoader.Data data) => StoreLastMatch();
}

/// <summary>Reports the player's progress in the running match to the session's information.</summary>
public sealed class GameFlowToSessionInfoBridge(IGameFlowEventReceiver flow, ISessionInfoUpdater updater)
    : IInitializable,
        IDisposable
{
    public void Initialize() => flow.UpdateGameFlowViewModel += ReportProgress;

    public void Dispose() => flow.UpdateGameFlowViewModel -= ReportProgress;

    void ReportProgress(GameFlowViewModel model)
    {
        var hasPassedAllBefore = model.Round == 1 || flow.LastWonRound >= model.Round - 1;
        var result = model.ResultModel;
        updater.Update(new GameFlowData(model.Round, result.IsPlayerPassed, result.LastRound && hasPassedAllBefore));
    }
}
