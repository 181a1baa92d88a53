using Engine.Content;

namespace Kestro.UI.StateSwitcher;

/// <summary>Holders of one kind, switched together.</summary>
public abstract class StatesComponent : SceneBehaviour
{
    /// <summary>Targets that are hidden are switched too.</summary>
    public bool ForceChangeState;

    public abstract IEnumerable<string> Names { get; }

    /// <summary>False when it has no such state.</summary>
    public abstract bool Apply(string stateName);
}

public abstract class StatesComponent<THolder> : StatesComponent
    where THolder : StatesHolder
{
    public THolder[] States { get; set; } = [];

    public override IEnumerable<string> Names => States.SelectMany(holder => holder.Names);

    public override bool Apply(string stateName)
    {
        var isKnown = false;
        foreach (var holder in States)
        {
            isKnown |= holder.Has(stateName);
            if (holder.IsAvailable() || ForceChangeState)
                holder.Apply(stateName);
        }
        return isKnown;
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

/// <summary>Code names a state; what it looks like is written in the view. No state is remembered: each switch sets its
/// values anew.</summary>
public abstract class StateSwitcher : SceneBehaviour
{
    public abstract void SwitchState(string stateName);

    public void SwitchState<T>(T state)
        where T : struct, Enum => SwitchState(state.ToString());
}

/// <summary>Switches components of any kinds. An error in one keeps none of the others from it.</summary>
public sealed class CompositeStateSwitcher : StateSwitcher, IKnowsItsSource
{
    /// <summary>In their order; where none are named, all that stand on this object.</summary>
    public StatesComponent[] States { get; set; } = [];

    /// <summary>A state to try the look with.</summary>
    public string TestState { get; set; } = "";

    public bool ForceChangeState;

    /// <summary>States that may be asked for and change nothing. Any other that no component has is reported.</summary>
    public string[] Plain { get; set; } = [];

    public IEnumerable<string> Names => Components.SelectMany(component => component.Names).Concat(Plain).Distinct();

    StatesComponent[] Components => States.Length > 0 ? States : [.. Object.Behaviours.OfType<StatesComponent>()];

    /// <summary>Where in a template it is written.</summary>
    public string Source { get; private set; } = "";

    public void SetSource(string place) => Source = place;

    public void ApplyTestState() => SwitchState(TestState);

    public override void SwitchState(string stateName)
    {
        States = Components;
        var isKnown = string.IsNullOrEmpty(stateName) || Plain.Contains(stateName);
        foreach (var component in States)
        {
            component.ForceChangeState |= ForceChangeState;
            try
            {
                isKnown |= component.Apply(stateName);
            }
            catch (Exception error)
            {
                isKnown = true;
                Log.Error(
                    $"[CompositeStateSwitcher] can't switch to style: {stateName}. Reason: {error.Message} StackTrace: {error.StackTrace}",
                    this
                );
            }
        }
        if (!isKnown)
            Log.Once(LogLevel.Warning, $"{Source}: There is no state '{stateName}'.{Nearest.Hint(stateName, Names)}");
    }
}
