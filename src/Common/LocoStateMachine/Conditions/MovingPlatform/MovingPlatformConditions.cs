namespace Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;

/// <summary>Asks about a platform that the machine drives. "Equal" asks whether it is so, every other comparison
/// whether it is not; neither holds for a platform that is not there.</summary>
public interface IPlatformCondition<TSelf> : ICondition
    where TSelf : IPlatformCondition<TSelf>
{
    static abstract bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData asked, bool isSo);

    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<LocoStateMachineComponent>(row)
        && Parts.Has<DynamicBuffer<MovingPlatformSMProvider>>(row)
        && MovingPlatformConditionHelper.GetMovingPlatformData(
            row.Buffer<MovingPlatformSMProvider>(),
            row.Get<LocoStateMachineComponent>(),
            value,
            out var asked
        )
            is { SlotHash: not 0 } platform
        && TSelf.Check(platform, asked, value.Type == CompareType.Equal);
}

public struct WaypoinReachedCondition : IPlatformCondition<WaypoinReachedCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData asked, bool isSo) =>
        platform.ReachInThisFrame == isSo;
}

/// <summary>Has just reached this waypoint or a later one; or else is under way and still before it.</summary>
public struct WaypoinReachedIndexCondition : IPlatformCondition<WaypoinReachedIndexCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData asked, bool isSo) =>
        platform.ReachInThisFrame == isSo && platform.WaypointIndex >= asked.WaypointIndex == isSo;
}

public struct MovingPlatformIsWaitingCondition : IPlatformCondition<MovingPlatformIsWaitingCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData asked, bool isSo) =>
        platform.IsWaiting == isSo;
}

public struct MovingPlatformIsStoppedCondition : IPlatformCondition<MovingPlatformIsStoppedCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData asked, bool isSo) =>
        platform.IsStoped == isSo;
}

/// <summary>Back at its start and waiting there. A platform with nowhere to go has always completed its way.</summary>
public struct MovingPlatformPathIsCompleted : IPlatformCondition<MovingPlatformPathIsCompleted>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData asked, bool isSo) =>
        platform.IsEmpty || platform is { WaypointIndex: 0, IsWaiting: true } == isSo;
}

public static class MovingPlatformConditionHelper
{
    /// <summary>The platform that a condition names and what it asks of it; without one, an empty provider.</summary>
    public static MovingPlatformSMProvider GetMovingPlatformData(
        DynamicBuffer<MovingPlatformSMProvider> platforms,
        in LocoStateMachineComponent machine,
        in ConditionValue value,
        out MovingPlatformSMData asked
    )
    {
        if (value.TryGetValue(machine.StateMachine.StaticMemory, out asked))
            foreach (ref readonly var platform in platforms)
                if (platform.SlotHash == asked.SlotHash)
                    return platform;
        return default;
    }
}
