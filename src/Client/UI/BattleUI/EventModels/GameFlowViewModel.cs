using Engine.Maths;
using Pexa.Common.InterRoundScene;
using Pexa.Utils.Extensions;

namespace Pexa.Client.UI.BattleUI;

public readonly record struct PlayerRoundResultModel(bool IsPlayerPassed, bool IsPlayerDropped, bool LastRound);

/// <summary>Where the match stands in one frame. Each TryGet is false while its tick is not set, and never gives less than 0.</summary>
/// <param name="EndTime">Of the round.</param>
/// <param name="CountDownTime">When play begins.</param>
/// <param name="Dt">Seconds a tick.</param>
/// <param name="QualificationLength">Seconds that the scene between two rounds takes.</param>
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

    /// <summary>Until the results have to make way for the scene between the rounds.</summary>
    public bool TryGetSecondsToEndShowResults(out float seconds)
    {
        var sceneTicks = (QualificationLength * (1 / Dt)).TruncToInt();
        return TryGetSeconds(CurrentTime, NextRoundTime.Add(-sceneTicks), Dt, out seconds);
    }

    public bool IsInfiniteEndTime() => EndTime == TimeExtensions.InfiniteTick;
}
