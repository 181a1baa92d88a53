using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.UI.StateSwitcher;

/// <summary>Holders of one kind, switched together.</summary>
public abstract class StatesComponent : SceneBehaviour
{
    /// <summary>Targets that are hidden are switched too.</summary>
    public bool ForceChangeState;

    public abstract void Apply(string stateName);
}

public abstract class StatesComponent<THolder> : StatesComponent
    where THolder : StatesHolder
{
    public THolder[] States { get; set; } = [];

    public override void Apply(string stateName)
    {
        foreach (var holder in States)
            if (holder.IsAvailable() || ForceChangeState)
                holder.Apply(stateName);
    }

    /// <summary>What a state would make of a target, for those who move towards it.</summary>
    protected static TValue GetValueFromTargetStates<TTarget, TValue, TState>(
        IEnumerable<StatesHolder<TTarget, TValue, TState>> targetStates,
        TTarget target,
        string stateName
    )
        where TTarget : class
        where TState : AbstractState<TTarget, TValue> =>
        (
            targetStates.FirstOrDefault(holder => holder.Target == target)
            ?? throw new ArgumentOutOfRangeException(stateName)
        ).GetValue(stateName);
}

/// <summary>Code names a state; what it looks like is written in the view. No state is remembered: each switch sets its values anew.</summary>
public abstract class StateSwitcher : SceneBehaviour
{
    public abstract void SwitchState(string stateName);

    public void SwitchState<T>(T state)
        where T : struct, Enum => SwitchState(state.ToString());
}

/// <summary>Switches components of any kinds. An error in one keeps none of the others from it.</summary>
public sealed class CompositeStateSwitcher : StateSwitcher
{
    /// <summary>In their order; where none are named, all that stand on this object.</summary>
    public StatesComponent[] States { get; set; } = [];

    /// <summary>A state to try the look with.</summary>
    public string TestState { get; set; } = "";

    public bool ForceChangeState;

    public void ApplyTestState() => SwitchState(TestState);

    public override void SwitchState(string stateName)
    {
        if (States.Length == 0)
            States = [.. Object.Behaviours.OfType<StatesComponent>()];
        foreach (var component in States)
        {
            component.ForceChangeState |= ForceChangeState;
            try
            {
                component.Apply(stateName);
            }
            catch (Exception error)
            {
                Log.Error(
                    $"[CompositeStateSwitcher] can't switch to style: {stateName}. Reason: {error.Message} StackTrace: {error.StackTrace}",
                    this
                );
            }
        }
    }
}
