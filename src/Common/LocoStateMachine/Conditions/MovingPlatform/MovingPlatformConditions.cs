namespace Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;

/// <summary>Checks something about a platform that the machine controls. The comparison "equal" requires it to be true,
/// all others require it to be false. If there is no such platform, the condition is false in both cases.</summary>
public interface IPlatformCondition<TSelf> : ICondition
    where TSelf : IPlatformCondition<TSelf>
{
    static abstract bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData preset, bool isSo);

    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<LocoStateMachineComponent>(row)
        && Parts.Has<DynamicBuffer<MovingPlatformSMProvider>>(row)
        && MovingPlatformConditionHelper.GetMovingPlatformData(
            row.Buffer<MovingPlatformSMProvider>(),
            row.Get<LocoStateMachineComponent>(),
            value,
            out var preset
        )
            is { SlotHash: not 0 } platform
        && TSelf.Check(platform, preset, value.Type == CompareType.Equal);
}

public struct WaypoinReachedCondition : IPlatformCondition<WaypoinReachedCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData preset, bool isSo) =>
        platform.ReachInThisFrame == isSo;
}

/// <summary>For "equal": whether the platform has just reached this waypoint or a later one. Otherwise: whether it is
/// moving and still before the waypoint.</summary>
public struct WaypoinReachedIndexCondition : IPlatformCondition<WaypoinReachedIndexCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData preset, bool isSo) =>
        platform.ReachInThisFrame == isSo && platform.WaypointIndex >= preset.WaypointIndex == isSo;
}

public struct MovingPlatformIsWaitingCondition : IPlatformCondition<MovingPlatformIsWaitingCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData preset, bool isSo) =>
        platform.IsWaiting == isSo;
}

public struct MovingPlatformIsStoppedCondition : IPlatformCondition<MovingPlatformIsStoppedCondition>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData preset, bool isSo) =>
        platform.IsStoped == isSo;
}

/// <summary>Whether the platform waits at its start again. For a platform without waypoints, this is always
/// true.</summary>
public struct MovingPlatformPathIsCompleted : IPlatformCondition<MovingPlatformPathIsCompleted>
{
    public static bool Check(in MovingPlatformSMProvider platform, in MovingPlatformSMData preset, bool isSo) =>
        platform.IsEmpty || platform is { WaypointIndex: 0, IsWaiting: true } == isSo;
}

public static class MovingPlatformConditionHelper
{
    /// <summary>Returns the platform that a condition refers to, or an empty provider, and the condition's
    /// preset.</summary>
    public static MovingPlatformSMProvider GetMovingPlatformData(
        DynamicBuffer<MovingPlatformSMProvider> platforms,
        in LocoStateMachineComponent machine,
        in ConditionValue value,
        out MovingPlatformSMData preset
    )
    {
        if (value.TryGetValue(machine.StateMachine.StaticMemory, out preset))
            foreach (ref readonly var platform in platforms)
                if (platform.SlotHash == preset.SlotHash)
                    return platform;
        return default;
    }
}
