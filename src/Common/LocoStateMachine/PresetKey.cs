namespace Pexa.Common.LocoStateMachine;

/// <summary>Whose preset it is: a feature of a state, or an action at its place in the list of a state or
/// transition.</summary>
public readonly record struct PresetKey(int State, long Mode, int Transition, PresetKey.PresetType Type, int Idx)
{
    public enum PresetType
    {
        ForState,
        ForActionInState,
        ForActionInTransition,
    }

    /// <summary>Key of a state's feature; <paramref name="mode"/> is one
    /// <see cref="Character.Processors.LocoProcessors.LocoFeatureMask"/> bit.</summary>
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
