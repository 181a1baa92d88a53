using Engine.Animation;

namespace Pexa.Common.Animation;

// A character's copy of the state of its animators, by layer and parameter. The copy is replicated, and it is restored
// when a tick is replayed.

public interface ILayerProxy : IBufferElement
{
    int LayerIndex { get; set; }
    LayerState Rtd { get; set; }
}

public interface IParamProxy : IBufferElement
{
    uint Hash { get; set; }
    ParameterType Type { get; set; }
    int Value { get; set; }
}

/// <summary>State of a layer of the character's own animator.</summary>
[Sync]
public struct AnimatorControllerLayerProxy : ILayerProxy
{
    [Sync]
    public int LayerIndex { get; set; }

    [Sync]
    public LayerState Rtd { get; set; }
}

/// <summary>State of a layer of the held item's animator.</summary>
[Sync]
public struct PickupAnimatorControllerLayerProxy : ILayerProxy
{
    [Sync]
    public int LayerIndex { get; set; }

    [Sync]
    public LayerState Rtd { get; set; }
}

/// <inheritdoc cref="AnimatorControllerLayerProxy"/>
[Sync]
public struct AnimatorControllerParameterProxy : IParamProxy
{
    [Sync]
    public uint Hash { get; set; }

    [Sync]
    public ParameterType Type { get; set; }

    [Sync]
    public int Value { get; set; }
}

/// <inheritdoc cref="PickupAnimatorControllerLayerProxy"/>
[Sync]
public struct PickupAnimatorControllerParameterProxy : IParamProxy
{
    [Sync]
    public uint Hash { get; set; }

    [Sync]
    public ParameterType Type { get; set; }

    [Sync]
    public int Value { get; set; }
}
