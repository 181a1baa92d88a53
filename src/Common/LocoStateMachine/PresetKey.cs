namespace Pexa.Common.LocoStateMachine;

/// <summary>Identifies a preset: that of a feature of a state, or that of an action, by its index in the actions of a
/// state or transition.</summary>
public readonly record struct PresetKey(int State, long Mode, int Transition, PresetKey.PresetType Type, int Idx)
{
    public enum PresetType
    {
        ForState,
        ForActionInState,
        ForActionInTransition,
    }

    /// <summary>Creates the key for a feature of a state. <paramref name="mode"/> is one bit of
    /// <see cref="Character.Processors.LocoProcessors.LocoFeatureMask"/>.</summary>
    public PresetKey(int state, long mode)
        : this(state, mode, 0, PresetType.ForState, 0) { }

    public override int GetHashCode()
    {
        unchecked
        {
            return 2401 * State
                + 343 * ((int)Mode ^ (int)(Mode >> 32))
                + 49 * Transition
                + 7 * (int)Type
                + Idx
                + 218491;
        }
    }
}
