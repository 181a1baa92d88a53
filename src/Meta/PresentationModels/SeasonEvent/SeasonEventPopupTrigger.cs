/*
 * Watches for entries into the lobby and queues the seasonal popup that is due. Each entry first
 * refreshes the cached event and then checks its popups, in that order, because the check reads
 * only the cache. The status provider remembers by type and event id what was shown, so a new
 * event with another id starts afresh.
 */
using Kestro.Networking;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.SeasonEvent;

namespace Pexa.Meta.PresentationModels;

/// <summary>Shows each popup of a seasonal event once, and at most one on each visit to the lobby.</summary>
public sealed class SeasonEventPopupTrigger(
    IMetaNavigator navigator,
    IMediator mediator,
    ISeasonEventPopupStatusProvider status,
    ISeasonEventPopupProvider popups,
    IReadOnlyStateContainer<Player> state,
    IServerTimeProvider serverTime
) : IInitializable, IDisposable
{
    SeasonalEvent? _currentEvent;
    IDisposable? _subscription;

    long Now => serverTime.CurrentServerTimeMs();

    public void Initialize() =>
        _subscription = navigator
            .CurrentModule.Where(module => module?.ModuleName == ModuleName.Lobby)
            .Subscribe(_ =>
            {
                UpdateEventInfo();
                ShowPopupIfAvailable();
            });

    public void Dispose() => _subscription?.Dispose();

    static DateTime DateOf(long time) => DateTime.UnixEpoch.AddMilliseconds(time);

    void UpdateEventInfo()
    {
        // A running event is kept until its end date. Without one, or after that date, each visit
        // queries again.
        if (_currentEvent != null && Now < _currentEvent.EndDate)
            return;
        _currentEvent = mediator.Dispatch(new SeasonEventQuery.GetCurrentEvent());
        if (_currentEvent is { } found)
            Log.Info($"[SeasonEvent] Event available: {found.Id} {DateOf(found.StartDate)} - {DateOf(found.EndDate)}.");
    }

    void ShowPopupIfAvailable()
    {
        if (_currentEvent is not { Conditions: { } conditions } current)
            return;
        // A negative number of games counts as 0, so it still satisfies a MatchesNeeded of 0.
        if (Math.Max(0, state.State.BattleData.NumberOfGames) < conditions.MatchesNeeded)
            return;

        // The enum's values come in ascending order: if End and MidSeason are both due, End is
        // shown now and MidSeason on a later visit.
        foreach (var type in Enum.GetValues<SeasonPopupEventType>())
        {
            // A type that is due but has no popup is passed over without being marked, so it can
            // still appear later and the next type gets its turn.
            if (status.IsShown(type, current.Id) || GetDuePopup(type, current, conditions) is not { } popup)
                continue;
            popups.ShowSeasonEventPopup(popup);
            status.MarkShown(type, current.Id);
            return;
        }
    }

    /// <summary>
    /// The date comparisons are strict, and Start stays due for as long as the event is cached. A
    /// player whose first visit falls after DayBeforeDate therefore sees Start first and End on the
    /// next visit. A missing OrtellPathLvl counts as 0.
    /// </summary>
    EventPopupInfo? GetDuePopup(SeasonPopupEventType type, SeasonalEvent current, SCPopupConditions conditions) =>
        type switch
        {
            SeasonPopupEventType.Start when current.StartDate < Now => current.Popups?.AtStart,
            SeasonPopupEventType.End when conditions.DayBeforeDate < Now => current.Popups?.AtEnd,
            SeasonPopupEventType.MidSeason when GetRoadmapLevel() >= (conditions.OrtellPathLvl ?? 0) => current
                .Popups
                ?.Mid,
            _ => null,
        };

    int GetRoadmapLevel() =>
        mediator.Dispatch(new RoadmapQuery.GetRoadmapLevel(state.State.PlayerProgress.StylePoints));
}
