namespace Kestro.UI.StateSwitcher;

public interface IApplicableState<in TTarget>
{
    void Apply(TTarget target);
}

/// <summary>The value that one target gets in the state with a given name.</summary>
public abstract class AbstractState<TTarget, TValue> : IApplicableState<TTarget>, IOwnedData
{
    public string Name { get; set; } = "";
    public TValue Value { get; set; } = default!;

    public abstract void Apply(TTarget target);
}

/// <summary>One target with its states of one kind. Switching to a state that is not listed here leaves the target
/// unchanged.</summary>
public abstract class StatesHolder : IOwnedData
{
    /// <summary>The target's object, or null if the target was destroyed.</summary>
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

/// <summary>States of a behaviour, which is switched only while its object is active in the stage.</summary>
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
