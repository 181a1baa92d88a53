using Engine.Animation;

namespace Pexa.Common.Animation;

/// <summary>Request to set or trigger an animator parameter. Requests are applied in their order.</summary>
public interface ISetAnimationParameter : IBufferElement
{
    ParameterKey Param { get; set; }
    ParameterValue Value { get; set; }
    bool IsTrigger { get; set; }
}

/// <summary>Request for the character's own animator.</summary>
public struct SetAnimationParameter : ISetAnimationParameter
{
    public ParameterKey Param { get; set; }
    public ParameterValue Value { get; set; }
    public bool IsTrigger { get; set; }
}

/// <summary>Request for the held item's animator.</summary>
public struct SetPickupAnimationParameter : ISetAnimationParameter
{
    public ParameterKey Param { get; set; }
    public ParameterValue Value { get; set; }
    public bool IsTrigger { get; set; }
}

public static class SetAnimationParameterExtensions
{
    public static void SetParameterValue<T>(
        this DynamicBuffer<T> requests,
        ParameterKey parameter,
        ParameterValue value
    )
        where T : struct, ISetAnimationParameter => requests.Add(new T { Param = parameter, Value = value });

    public static void SetTrigger<T>(this DynamicBuffer<T> requests, ParameterKey parameter)
        where T : struct, ISetAnimationParameter => requests.Add(new T { Param = parameter, IsTrigger = true });
}

/// <summary>An animator parameter that is reset to 0 at a certain tick.</summary>
public interface IDelayedAnimatorParam : IBufferElement
{
    uint Hash { get; set; }
    NetworkTick Tick { get; set; }
}

[Sync]
public struct DelayedAnimatorParam : IDelayedAnimatorParam
{
    [Sync]
    public uint Hash { get; set; }

    [Sync]
    public NetworkTick Tick { get; set; }
}

[Sync]
public struct DelayedPickupAnimatorParam : IDelayedAnimatorParam
{
    [Sync]
    public uint Hash { get; set; }

    [Sync]
    public NetworkTick Tick { get; set; }
}
