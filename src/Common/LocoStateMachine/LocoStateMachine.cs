namespace Pexa.Common.LocoStateMachine;

/// <summary>A baked machine: made once when a level loads, never changed, shared by every entity that runs
/// it.</summary>
public sealed class LocoStateMachine
{
    public required LocoState[] States { get; init; }

    /// <summary>Entered in the first tick.</summary>
    public required ushort DefaultState { get; init; }

    public required PresetContainer Presets { get; init; }

    /// <summary>The presets of conditions; a <see cref="Structs.ConditionValue"/> knows the index of its own.</summary>
    public object[] StaticMemory { get; init; } = [];

    public StaticVarData[] VarsData { get; init; } = [];
    public StaticTimerData[] TimersData { get; init; } = [];

    // From name hash to index in the entity's buffers.
    public Dictionary<uint, int> ViewSlotsKeyToIndexMap { get; init; } = [];
    public Dictionary<uint, int> VarSlotsKeyToIndexMap { get; init; } = [];
    public Dictionary<uint, int> TimerSlotsKeyToIndexMap { get; init; } = [];
}

public readonly record struct StaticVarData(float DefaultValue, FixedString32 Name);

public readonly record struct StaticTimerData(FixedString32 Name);
