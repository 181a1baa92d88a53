using Pexa.Matchmaking;

namespace Pexa.Meta.PresentationModels;

/// <summary>The search for a match.</summary>
public interface IMatchmakingProvider
{
    /// <summary>Starts or stops it. Gives <see cref="InMatchmaking"/>, or one false when the click is refused.</summary>
    IObservable<bool> OnFightButtonClick();

    /// <summary>Those of the search that runs, or that has just succeeded.</summary>
    IMatchmakingQueueOptions? GetCurrentMatchmakingOptions();

    void TryRestartOrLeave();
    void LeaveMatchmaking();
    IReadOnlyReactiveProperty<bool> InMatchmaking { get; }

    /// <summary>The match is found, and its start is waited for.</summary>
    IReadOnlyReactiveProperty<bool> IsLaunching { get; }
    IObservable<Unit> OnStartBattle { get; }
}
