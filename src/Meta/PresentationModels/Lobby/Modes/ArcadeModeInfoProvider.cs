/*
 * Keeps the arcade's current mode up to date by a timer that renews itself. Initialize makes the
 * first switch; each switch asks the mediator for the schedule and the queue, publishes the
 * result, and sets a timer for the next period's start, which switches again. Until Initialize has
 * run, CurrentModeInfo holds a default value whose strings are null.
 */
using Kestro.Networking;
using Pexa.Meta.Network;

namespace Pexa.Meta.PresentationModels;

public readonly record struct ArcadeModeInfo(
    string CurrentModeMatchmakerId,
    string CurrentModeNameAlias,
    string CurrentModeDescriptionAlias,
    string CurrentModeLongDescriptionAlias,
    string TooltipHeaderAlias,
    DateTime TimeWhenWillBeNextMode
);

/// <summary>Tells which mode the arcade offers at present. It changes by the schedule of the rules.</summary>
public interface IArcadeModeInfoProvider
{
    IReadOnlyReactiveProperty<ArcadeModeInfo> CurrentModeInfo { get; }
    IReadOnlyReactiveProperty<DateTime> WhenTimeToSetNextMode { get; }
}

public sealed class ArcadeModeInfoProvider(
    IMediator mediator,
    IPexaTimeDispatcher timeDispatcher,
    IServerTimeProvider serverTime
) : IArcadeModeInfoProvider, IInitializable, IDisposable
{
    public const string ArcadeQueueId = "arcade";

    readonly ReactiveProperty<ArcadeModeInfo> _currentModeInfo = new();
    readonly ReactiveProperty<DateTime> _whenTimeToSetNextMode = new();
    /// <summary>
    /// Holds one timer at a time: setting the next one disposes the last, and disposing this ends
    /// the chain.
    /// </summary>
    readonly SerialDisposable _timer = new();

    public IReadOnlyReactiveProperty<ArcadeModeInfo> CurrentModeInfo => _currentModeInfo;
    public IReadOnlyReactiveProperty<DateTime> WhenTimeToSetNextMode => _whenTimeToSetNextMode;

    public void Initialize() => SwitchMode();

    public void Dispose()
    {
        _timer.Dispose();
        _currentModeInfo.Dispose();
        _whenTimeToSetNextMode.Dispose();
    }

    void SwitchMode()
    {
        var schedule = mediator.Dispatch(new ArcadeQuery.GetQueueRewardSchedule(ArcadeQueueId));
        // The schedule counts in milliseconds since the Unix epoch, by server time and not the
        // device's clock. For example, 86,400,000 becomes 2 January 1970, 00:00 UTC.
        var next = DateTime.UnixEpoch.AddMilliseconds(schedule.CalcNextPeriodStart(serverTime.CurrentServerTimeMs()));
        var queue = mediator.Dispatch(new ArcadeQuery.GetCurrentQueueInfo(ArcadeQueueId));
        // The first five arguments are strings matched by position, so a swap would still compile.
        // BaseDescription fills the short description and Description the long one.
        _currentModeInfo.Value = new(
            queue.Level,
            queue.Title,
            queue.BaseDescription,
            queue.Description,
            queue.BaseTitle,
            next
        );
        // Set after the mode's info, so that whoever reacts to the new time already reads the new
        // mode.
        _whenTimeToSetNextMode.Value = next;
        _timer.Disposable = timeDispatcher.CallDelegateAtAsObservable(next).Subscribe(_ => SwitchMode());
    }
}
