namespace Kestro.Networking;

/// <summary>Chooses the next state after a state has succeeded.</summary>
public abstract class TransitionStrategy
{
    public sealed record NextStateInfo(Type Type, object? Data);

    public abstract NextStateInfo GetNextState(object? prevStateData);
    public abstract IReadOnlyList<Type> GetPossibleTransitions();
}

/// <summary>Transition that always leads to the same state and passes on the data.</summary>
public sealed class SimpleTransitionStrategy<TState> : TransitionStrategy
    where TState : NetworkStateBase
{
    public override NextStateInfo GetNextState(object? prevStateData) => new(typeof(TState), prevStateData);

    public override IReadOnlyList<Type> GetPossibleTransitions() => [typeof(TState)];
}

/// <summary>Transition for data of a known type. The data is null if it has another type.</summary>
public abstract class TypedTransition<TData> : TransitionStrategy
    where TData : class
{
    public sealed override NextStateInfo GetNextState(object? prevStateData) => GetNextState(prevStateData as TData);

    protected abstract NextStateInfo GetNextState(TData? data);
}

public interface ITransitionFactory
{
    /// <summary>Returns the transition after a state; null if there is none.</summary>
    TransitionStrategy? CreateTransitionOfType(Type stateType);
}

public sealed class TCPTransitionFactory : ITransitionFactory
{
    readonly Dictionary<Type, Func<TransitionStrategy>> _stateToTransition = [];

    public void AddSuccessTransition<TState, TTransition>()
        where TState : NetworkStateBase
        where TTransition : TransitionStrategy, new()
    {
        if (!_stateToTransition.TryAdd(typeof(TState), () => new TTransition()))
            Engine.Hosting.Log.Error($"AddTransition Error: multiple transitions for state {typeof(TState)}");
    }

    public TransitionStrategy? CreateTransitionOfType(Type stateType) =>
        _stateToTransition.GetValueOrDefault(stateType)?.Invoke();
}
