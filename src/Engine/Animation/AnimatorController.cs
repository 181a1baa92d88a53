namespace Engine.Animation;

public enum ParameterType
{
    Float = 1,
    Int = 3,
    Bool = 4,
    Trigger = 9,
}

public sealed record ParameterInfo(string Name, ParameterType Type, float Default)
{
    public uint Hash { get; } = AnimatorHash.Of(Name);
}

/// <summary>A clip, or several clips that are blended by one or two parameters. Each child of a blend has a point: the
/// parameter values at which it counts fully. With a single parameter, only x is used.</summary>
public sealed record Motion(int Clip, float Speed = 1)
{
    public Motion[] Children { get; init; } = [];
    public (float x, float y)[] Points { get; init; } = [];

    /// <summary>Indexes of the parameters that blend the children; -1 for none.</summary>
    public int BlendX { get; init; } = -1;
    public int BlendY { get; init; } = -1;
}

public enum ConditionKind
{
    If,
    IfNot,
    Greater,
    Less,
    Equals,
    NotEquals,
}

public readonly record struct TransitionCondition(int Parameter, ConditionKind Kind, float Value);

/// <summary>Whether a running transition may be interrupted, and by the transitions of which state.</summary>
public enum Interruption
{
    None,
    Source,
    Destination,
    Both,
}

public sealed record Transition(int To, float Duration, TransitionCondition[] Conditions)
{
    /// <summary>The transition is only possible when the state has played this share of its length. Negative for any
    /// time.</summary>
    public float ExitTime { get; init; } = -1;
    public float Offset { get; init; }
    public Interruption Interruption { get; init; } = Interruption.Both;

    /// <summary>For a transition from any state: whether it may lead to the state that is already playing.</summary>
    public bool ToSelf { get; init; }

    /// <summary>For a transition from any state: other states that also fit. While one of them is playing, the layer
    /// stays in it.</summary>
    public int[] Or { get; init; } = [];
}

public sealed record AnimatorState(string Name, Motion Motion, Transition[] Transitions)
{
    public uint Hash { get; } = AnimatorHash.Of(Name);
    public float Speed { get; init; } = 1;

    /// <summary>Index of a parameter that multiplies the speed, or -1.</summary>
    public int SpeedParameter { get; init; } = -1;

    /// <summary>Index of a parameter with the speed in metres per second that the feet have to keep up with, or -1. For
    /// clips that cover ground, it is used instead of the two speeds above.</summary>
    public int PaceParameter { get; init; } = -1;
}

/// <param name="FromAny">Transitions from any state. The first one whose conditions hold decides where the layer
/// belongs, and those after it are ignored, even if the layer is already there.</param>
public sealed record ControllerLayer(string Name, AnimatorState[] States, Transition[] FromAny, int DefaultState)
{
    public float Weight { get; init; } = 1;
    public bool Additive { get; init; }

    /// <summary>How much the layer moves each bone, from 0 to 1; empty for the whole body.</summary>
    public float[] Mask { get; init; } = [];
}

/// <summary>An authored animator: parameters, clips and layers of states. It never changes. What changes while it plays
/// is in <see cref="LayerState"/> and the parameters, which are plain data that can be stored and restored.</summary>
public sealed class AnimatorController(string name, ParameterInfo[] parameters, Clip[] clips, ControllerLayer[] layers)
{
    readonly Dictionary<uint, int> byHash = parameters
        .Select((parameter, index) => (parameter.Hash, index))
        .ToDictionary(pair => pair.Hash, pair => pair.index);

    public string Name => name;
    public ParameterInfo[] Parameters => parameters;
    public Clip[] Clips => clips;
    public ControllerLayer[] Layers => layers;

    /// <summary>Index of a parameter by the hash of its name, or -1.</summary>
    public int IndexOf(uint hash) => byHash.GetValueOrDefault(hash, -1);
}
