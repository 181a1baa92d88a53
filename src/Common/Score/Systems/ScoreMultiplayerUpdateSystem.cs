namespace Pexa.Common.Score;

/// <summary>Switches to the next multiplier when its time has come.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<PredictedFixedStepGroup>]
public sealed class ScoreMultiplayerUpdateSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<GameFlowData>();
        Require<ScorePlaytimeMultipliers>();
        Require<WorldContext>();
        Require<GameFlowSettings>();
    }

    protected override void OnUpdate()
    {
        ref readonly var flow = ref World.Singleton<GameFlowData>();
        ref var multipliers = ref World.Singleton<ScorePlaytimeMultipliers>();
        var now = World.Singleton<WorldContext>().CurrentTick;
        var playTime = World.Singleton<GameFlowSettings>().PlayTime;
        // A round without a time limit has no last seconds, and outside play there is no time left.
        if (flow.CurrentState != GameFlowState.Play || playTime < 0 || multipliers.Index == 0)
            return;
        if (!flow.StateChangeTick.IsValid || !flow.EndTime.IsValid || !now.IsValid)
            return;
        var start = (float)flow.StateChangeTick.Index;
        var end = (float)flow.EndTime.Index;
        var tick = (float)now.Index;
        var timeLeft = playTime * (1 - (tick - start) / (end - start));
        if (multipliers.Data.Multipliers[multipliers.Index - 1].Playtime >= timeLeft)
            multipliers.Index--;
    }
}
