using Engine.Maths;
using Pexa.Common.InterRoundScene;
using Pexa.Utils.Extensions;

namespace Pexa.Client.UI.BattleUI;

public readonly record struct PlayerRoundResultModel(bool IsPlayerPassed, bool IsPlayerDropped, bool LastRound);

/// <summary>State of the match in one frame. The TryGet methods return false while their tick isn't set, and never give
/// negative seconds.</summary>
/// <param name="EndTime">Tick at which the round ends.</param>
/// <param name="CountDownTime">Tick at which play begins.</param>
/// <param name="Dt">Length of a tick in seconds.</param>
/// <param name="QualificationLength">Length in seconds of the scene between two rounds.</param>
public readonly record struct GameFlowViewModel(
    GameFlowState State,
    int ReadyPlayers,
    int TotalPlayers,
    NetworkTick CurrentTime,
    NetworkTick EndTime,
    NetworkTick CountDownTime,
    NetworkTick NextRoundTime,
    float Dt,
    PlayerRoundResultModel ResultModel,
    byte Round,
    EndRoundTimeoutSettings EndRoundTimeoutSettings,
    float QualificationLength,
    InterRoundSceneState InterRoundSceneState
)
{
    public static GameFlowViewModel FromWithNewState(in GameFlowViewModel other, GameFlowState state) =>
        other with
        {
            State = state,
        };

    public static bool TryGetSeconds(NetworkTick currentTime, NetworkTick endTime, float dt, out float totalSeconds)
    {
        var isKnown = currentTime.IsValid && endTime.IsValid;
        totalSeconds = isKnown ? Math.Max(0, endTime.TicksSince(currentTime) * dt) : 0;
        return isKnown;
    }

    public bool TryGetTotalSeconds(out float seconds) => TryGetSeconds(CurrentTime, EndTime, Dt, out seconds);

    public bool TryGetCountdown(out float seconds) => TryGetSeconds(CurrentTime, CountDownTime, Dt, out seconds);

    public bool TryGetSecondsToNextRound(out float seconds) =>
        TryGetSeconds(CurrentTime, NextRoundTime, Dt, out seconds);

    /// <summary>Gets the seconds until the results are replaced by the scene between the rounds.</summary>
    public bool TryGetSecondsToEndShowResults(out float seconds)
    {
        var sceneTicks = (QualificationLength * (1 / Dt)).TruncToInt();
        return TryGetSeconds(CurrentTime, NextRoundTime.Add(-sceneTicks), Dt, out seconds);
    }

    public bool IsInfiniteEndTime() => EndTime == TimeExtensions.InfiniteTick;
}
