using Engine.Content;

namespace Kestro.UI.StateSwitcher;

/// <summary>A group of state holders of one kind that are switched together.</summary>
public abstract class StatesComponent : SceneBehaviour
{
    /// <summary>Whether targets that are hidden are switched too.</summary>
    public bool ForceChangeState;

    public abstract IEnumerable<string> Names { get; }

    /// <summary>Switches to a state. Returns false if the component has no such state.</summary>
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

    /// <summary>Returns the value that a state would give a target, for code that animates towards it.</summary>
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

/// <summary>Switches a view to a named state. Code names the state, and the view's template describes its look. The
/// current state is not remembered: each switch sets all values again.</summary>
public abstract class StateSwitcher : SceneBehaviour
{
    public abstract void SwitchState(string stateName);

    public void SwitchState<T>(T state)
        where T : struct, Enum => SwitchState(state.ToString());
}

/// <summary>Switches state components of any kind. An error in one component does not stop the others from
/// switching.</summary>
public sealed class CompositeStateSwitcher : StateSwitcher, IKnowsItsSource
{
    /// <summary>Components in the order in which they are switched. If none are listed, all components on this object
    /// are used.</summary>
    public StatesComponent[] States { get; set; } = [];

    /// <summary>State that <see cref="ApplyTestState"/> switches to, for testing the look.</summary>
    public string TestState { get; set; } = "";

    public bool ForceChangeState;

    /// <summary>States that are allowed but change nothing. Any other state that no component has is
    /// reported.</summary>
    public string[] Plain { get; set; } = [];

    public IEnumerable<string> Names => Components.SelectMany(component => component.Names).Concat(Plain).Distinct();

    StatesComponent[] Components => States.Length > 0 ? States : [.. Object.Behaviours.OfType<StatesComponent>()];

    /// <summary>Position in the template where this switcher is described.</summary>
    public string Source { get; private set; } = "";

    public void SetSource(string position) => Source = position;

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
