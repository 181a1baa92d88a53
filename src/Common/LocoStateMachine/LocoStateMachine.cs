namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked state machine. It is created once, never changes, and is shared by all entities that run
/// it.</summary>
public sealed class LocoStateMachine
{
    public required LocoState[] States { get; init; }

    /// <summary>Index of the state that is entered in the first tick.</summary>
    public required ushort DefaultState { get; init; }

    public required PresetContainer Presets { get; init; }

    /// <summary>Presets of the conditions. A <see cref="Structs.ConditionValue"/> holds the index of its
    /// preset.</summary>
    public object[] StaticMemory { get; init; } = [];

    public StaticVarData[] VarsData { get; init; } = [];
    public StaticTimerData[] TimersData { get; init; } = [];

    // These maps give the index in the entity's buffers for the hash of a name.
    public Dictionary<uint, int> ViewSlotsKeyToIndexMap { get; init; } = [];
    public Dictionary<uint, int> VarSlotsKeyToIndexMap { get; init; } = [];
    public Dictionary<uint, int> TimerSlotsKeyToIndexMap { get; init; } = [];
}

public readonly record struct StaticVarData(float DefaultValue, FixedString32 Name);

public readonly record struct StaticTimerData(FixedString32 Name);
