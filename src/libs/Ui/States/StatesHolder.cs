namespace Kestro.UI.StateSwitcher;

public interface IApplicableState<in TTarget>
{
    void Apply(TTarget target);
}

/// <summary>What one target looks like in the state of one name.</summary>
public abstract class AbstractState<TTarget, TValue> : IApplicableState<TTarget>, IOwnedData
{
    public string Name { get; set; } = "";
    public TValue Value { get; set; } = default!;

    public abstract void Apply(TTarget target);
}

/// <summary>One target and its states of one kind. It takes part only in the states that it has.</summary>
public abstract class StatesHolder : IOwnedData
{
    /// <summary>Null when the target is gone.</summary>
    public abstract SceneObject? TargetSceneObject { get; }

    public abstract IEnumerable<string> Names { get; }

    public abstract bool Has(string stateName);
    public abstract void Apply(string stateName);
    public abstract bool IsAvailable();
}

public abstract class StatesHolder<TTarget, TValue, TState> : StatesHolder
    where TTarget : class
    where TState : AbstractState<TTarget, TValue>
{
    public TTarget Target { get; set; } = null!;
    public TState[] States { get; set; } = [];

    public override IEnumerable<string> Names => States.Select(state => state.Name);

    public override bool Has(string stateName) => Find(stateName) != null;

    public override void Apply(string stateName) => Find(stateName)?.Apply(Target);

    public TValue GetValue(string stateName) => Require(stateName).Value;

    public void SetValue(string stateName, TValue value) => Require(stateName).Value = value;

    TState Require(string stateName) => Find(stateName) ?? throw new ArgumentOutOfRangeException(stateName);

    TState? Find(string stateName)
    {
        foreach (var state in States)
            if (state.Name == stateName)
                return state;
        return null;
    }
}

/// <summary>For a behaviour: it is switched only while its object can be seen.</summary>
public abstract class ComponentStatesHolder<TTarget, TValue, TState> : StatesHolder<TTarget, TValue, TState>
    where TTarget : SceneBehaviour
    where TState : AbstractState<TTarget, TValue>
{
    public override SceneObject? TargetSceneObject => Target is { IsDestroyed: false } ? Target.Object : null;

    public override bool IsAvailable() =>
        (
            TargetSceneObject
            ?? throw new InvalidOperationException($"The {typeof(TTarget).Name} of a {GetType().Name} is missing.")
        ).IsActiveInStage;
}
