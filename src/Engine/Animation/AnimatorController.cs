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

/// <summary>A clip, or several blended by one or two parameters. A place in a blend is a point; with one parameter only its
/// first half counts.</summary>
public sealed record Motion(int Clip, float Speed = 1)
{
    public Motion[] Children { get; init; } = [];
    public (float x, float y)[] Places { get; init; } = [];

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

/// <summary>May a running transition be broken off, and by whose transitions?</summary>
public enum Interruption
{
    None,
    Source,
    Destination,
    Both,
}

public sealed record Transition(int To, float Duration, TransitionCondition[] Conditions)
{
    /// <summary>Normalised time of the state before which it is not taken; negative when it is taken at any time.</summary>
    public float ExitTime { get; init; } = -1;
    public float Offset { get; init; }
    public Interruption Interruption { get; init; } = Interruption.Both;

    /// <summary>For a transition from any state: may it lead to the state that is playing?</summary>
    public bool ToSelf { get; init; }

    /// <summary>For a transition from any state: states that are as good as the one it leads to, and are left in peace.</summary>
    public int[] Or { get; init; } = [];
}

public sealed record AnimatorState(string Name, Motion Motion, Transition[] Transitions)
{
    public uint Hash { get; } = AnimatorHash.Of(Name);
    public float Speed { get; init; } = 1;

    /// <summary>Index of a parameter that multiplies the speed, or -1.</summary>
    public int SpeedParameter { get; init; } = -1;

    /// <summary>Index of a parameter that says how many metres a second the feet have to cover, or -1. It decides on the speed
    /// in place of the two above, for clips that cover ground.</summary>
    public int PaceParameter { get; init; } = -1;
}

/// <param name="FromAny">Where the layer belongs: the first whose conditions hold is taken, unless the layer is there
/// already, and those after it have no say.</param>
public sealed record ControllerLayer(string Name, AnimatorState[] States, Transition[] FromAny, int DefaultState)
{
    public float Weight { get; init; } = 1;
    public bool Additive { get; init; }

    /// <summary>Share of each bone, or empty for the whole body.</summary>
    public float[] Mask { get; init; } = [];
}

/// <summary>An authored animator: parameters, clips and layers of states. Immutable; all that changes while it plays is in
/// <see cref="LayerState"/> and the parameters, as plain data that can be stored and stepped again.</summary>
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
