using Engine.Animation;

namespace Pexa.Common.Animation;

// A character's copy of its animators, layer by layer and parameter by parameter: it travels, and a replayed tick
// starts from it.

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

/// <summary>Of the character's own animator.</summary>
[Sync]
public struct AnimatorControllerLayerProxy : ILayerProxy
{
    [Sync]
    public int LayerIndex { get; set; }

    [Sync]
    public LayerState Rtd { get; set; }
}

/// <summary>Of the animator of what the character holds.</summary>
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
