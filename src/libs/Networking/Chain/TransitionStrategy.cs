namespace Kestro.Networking;

/// <summary>Says where the chain goes once a step has succeeded.</summary>
public abstract class TransitionStrategy
{
    public sealed record NextStateInfo(Type Type, object? Data);

    public abstract NextStateInfo GetNextState(object? prevStateData);
    public abstract IReadOnlyList<Type> GetPossibleTransitions();
}

/// <summary>Always the same step, with whatever the last one left.</summary>
public sealed class SimpleTransitionStrategy<TState> : TransitionStrategy
    where TState : NetworkStateBase
{
    public override NextStateInfo GetNextState(object? prevStateData) => new(typeof(TState), prevStateData);

    public override IReadOnlyList<Type> GetPossibleTransitions() => [typeof(TState)];
}

/// <summary>Gets none when the last step left something else.</summary>
public abstract class TypedTransition<TData> : TransitionStrategy
    where TData : class
{
    public sealed override NextStateInfo GetNextState(object? prevStateData) => GetNextState(prevStateData as TData);

    protected abstract NextStateInfo GetNextState(TData? data);
}

public interface ITransitionFactory
{
    /// <summary>What follows the success of such a step; none when nothing does.</summary>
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
