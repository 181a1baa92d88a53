using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

/// <summary>Starts and stops the search for a match.</summary>
public interface IMatchmakingProvider
{
    /// <summary>
    /// Starts the search, or stops the one that runs. Returns <see cref="InMatchmaking"/>, or a single false when the
    /// click is refused.
    /// </summary>
    IObservable<bool> OnFightButtonClick();

    /// <summary>The options of the search that is running or has just succeeded; null when there is none.</summary>
    IMatchmakingQueueOptions? GetCurrentMatchmakingOptions();

    void TryRestartOrLeave();
    void LeaveMatchmaking();
    IReadOnlyReactiveProperty<bool> InMatchmaking { get; }

    /// <summary>True from when a match is found until it starts.</summary>
    IReadOnlyReactiveProperty<bool> IsLaunching { get; }
    IObservable<Unit> OnStartBattle { get; }
}
