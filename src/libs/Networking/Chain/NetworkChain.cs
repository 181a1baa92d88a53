/*
 * Runs one state at a time, each in a CheckedStateWrapper. A state reports through callbacks:
 * OnStateSuccess asks the state's transition for the next type and data and calls SwitchToState,
 * while OnStateFail stops the state and enters TimeoutNetworkState, from which the chain can start
 * again. A state left by success is only cleaned up; an abandoned one is also stopped, which by
 * default closes the connection of a TCP state. Set the start and final states before
 * IsChainValid, and call StartChain to begin.
 */
using Kestro.Logs;

namespace Kestro.Networking;

public interface IChainSetup
{
    void SetStartState<TState>()
        where TState : NetworkStateBase;
    void SetFinalStates(params Type[] possibleFinalStates);
    bool IsChainValid();
}

public interface INetworkStateFactory
{
    NetworkStateBase? CreateStateOfType(Type type);
}

/// <summary>State machine that establishes a session step by step. After a failure it waits and starts again. Use it on
/// the main thread only.</summary>
public class NetworkChain(
    Action disconnectDelegate,
    INetworkStateFactory? stateFactory,
    ITransitionFactory? transitionFactory,
    ILog networkLog
) : IChainSetup, IDisposable
{
    ITransitionFactory? _transitionFactory = transitionFactory;
    /// <summary>
    /// Null before the first start, after a stop, and when the next state couldn't be created.
    /// </summary>
    CheckedStateWrapper? _currentState;
    Type _startState = typeof(BalancerNetworkState);
    /// <summary>
    /// While this is empty, IsChainValid rejects a chain in which a reachable state has no
    /// transition or may restart or stall.
    /// </summary>
    Type[] _possibleFinalStates = [];
    /// <summary>
    /// Cleared by StopChain, so that a later failure doesn't begin a new attempt; StartChain sets
    /// it again.
    /// </summary>
    bool _autoRestart = true;

    /// <summary>Raised when a state has ended without success. The error is null if the state was stopped.</summary>
    public event Action<Type, NetworkStateError?>? OnStateEndedWithoutSuccess;

    public EventListener<Type> OnStateSuccessEvent { get; } = new();
    public EventListener<Type> OnStateStartEvent { get; } = new();

    /// <summary>Raised with the new state before it starts.</summary>
    public EventListener<Type> OnStatePreStartEvent { get; } = new();

    public virtual void SetStartState<TState>()
        where TState : NetworkStateBase => _startState = typeof(TState);

    /// <summary>Sets the states in which the chain may end. If any type is invalid, nothing changes.</summary>
    public virtual void SetFinalStates(params Type[] possibleFinalStates)
    {
        if (Array.Find(possibleFinalStates, type => !type.IsSubclassOf(typeof(NetworkStateBase))) is { } wrong)
            networkLog.LogError($"{wrong} is not a subclass of NetworkStateBase");
        else
            _possibleFinalStates = possibleFinalStates;
    }

    /// <summary>
    /// Creates a new validator for each call, because a validator remembers the states it has
    /// visited.
    /// </summary>
    public virtual bool IsChainValid() =>
        new ChainValidator(type => _transitionFactory?.CreateTransitionOfType(type)).IsChainValid(
            _startState,
            _possibleFinalStates
        );

    public Type? GetCurrentStateType() => _currentState?.StateType;

    public string GetCurrentStateName() => _currentState?.ToString() ?? "Null";

    /// <summary>Starts the chain for the first time, or skips the rest of a waiting time.</summary>
    public virtual void StartChain(bool withTimeout = false)
    {
        _autoRestart = true;
        if (_currentState != null && !typeof(TimeoutNetworkState).IsAssignableFrom(_currentState.StateType))
            networkLog.LogError(
                "StartChain can only be called when timeout ended or this is the first call of the app"
            );
        else
            SwitchToState(_startState, null);
    }

    public void RestartChain(bool withTimeout = true)
    {
        // Stopping first leaves no current state, which StartChain requires unless the chain is
        // waiting.
        if (_currentState != null)
            StopCurrentState(null);
        if (withTimeout)
            SwitchToTimeout();
        else
            StartChain();
    }

    public void StopChain()
    {
        _autoRestart = false;
        if (_currentState != null)
            StopCurrentState(null);
    }

    /// <summary>Returns the manager of waiting times after failures; each chain has its own.</summary>
    protected virtual ITimeoutManager? GetTimeoutStateData() => null;

    void SwitchToTimeout() => SwitchToState(typeof(TimeoutNetworkState), GetTimeoutStateData());

    void SwitchToState(Type nextStateType, object? data)
    {
        networkLog.Log($"Switching network state: {GetCurrentStateName()}->{nextStateType}");
        // Stop isn't called here: for a TCP state it would close the connection that the next
        // state needs.
        _currentState?.Cleanup();
        _currentState = null;
        if (CreateStateOfType(nextStateType) is not { } state)
            return;
        _currentState = new CheckedStateWrapper(state);

        // Log only the type: the data may contain a whole player with logins and receipts.
        networkLog.Log($"Current state: {GetCurrentStateName()}. Data: {data?.GetType().Name}");
        // Must come before Start, because a state may report its result while it is still
        // starting.
        _currentState.SetCallbacks(OnStateSuccess, OnStateFail, disconnectDelegate);
        var type = state.StateType;
        OnStatePreStartEvent.callEvent(type, state);
        _currentState.Start(data);
        // Start may already have led to a failure that stopped the chain; then there is no state
        // to announce.
        if (_currentState != null)
            OnStateStartEvent.callEvent(type);
    }

    NetworkStateBase? CreateStateOfType(Type type)
    {
        // The fallback needs a public constructor without parameters; otherwise CreateInstance
        // throws.
        var state = stateFactory?.CreateStateOfType(type) ?? Activator.CreateInstance(type) as NetworkStateBase;
        if (state == null)
            networkLog.LogError($"Error: {type} is not derived from NetworkStateBase");
        return state;
    }

    void OnStateSuccess(NetworkStateBase callerState, object? dataForNextState)
    {
        // Compares types, not references, because the current state is the wrapper while the
        // caller is the state inside it. A late report from a state that the chain has left ends
        // here if its type differs.
        if (_currentState is not { } current || current.StateType != callerState.StateType)
        {
            networkLog.LogError(
                "Something went wrong and currentState != callerState. Are there two parralel connections?"
            );
            return;
        }
        var type = current.StateType;
        OnStateSuccessEvent.callEvent(type);
        if (_transitionFactory?.CreateTransitionOfType(type) is not { } transition)
        {
            networkLog.LogError($"No transition found for state: {type}");
            return;
        }
        networkLog.Log($"Switching network state: Using Transition: {transition.GetType()}");
        var next = transition.GetNextState(dataForNextState);
        // The state stays current and isn't cleaned up, so its listeners go on working. A TCP
        // state that stalls here still fails when the connection is lost, and the chain then waits
        // and starts again.
        if (next.Type == typeof(StallChainHelperState))
        {
            networkLog.LogWarning(
                $"{GetCurrentStateName()} will not transition further (caused by transition: {transition.GetType()})"
            );
        }
        else if (next.Type == typeof(RestartChainHelperState))
        {
            networkLog.Log($"Restarting chain due to transition decision : {transition.GetType()}");
            // Abandons the current state with a null error, although it succeeded, and waits
            // before the start state is entered.
            RestartChain();
        }
        else
        {
            // Only logged; the switch still takes place. ChainValidator follows just the declared
            // targets, so it can't check such a path.
            if (!transition.GetPossibleTransitions().Contains(next.Type))
                networkLog.LogError($"{next.Type} is not a possible transition for {transition.GetType()}");
            SwitchToState(next.Type, next.Data);
        }
    }

    void OnStateFail(NetworkStateError error)
    {
        networkLog.LogWarning($"State Failed: {GetCurrentStateName()} with Error: {error.Error}");
        // Read before StopCurrentState, which clears the current state.
        var isTimeoutState = GetCurrentStateType() == typeof(TimeoutNetworkState);
        StopCurrentState(error);
        // If even waiting fails, the chain must stop; otherwise it would retry without end.
        if (isTimeoutState)
            networkLog.LogError("The chain has stopped: it can't wait for its next attempt");
        else if (_autoRestart)
            SwitchToTimeout();
        else
            Engine.Hosting.Log.Warning("Auto restart disabled");
    }

    void StopCurrentState(NetworkStateError? error)
    {
        networkLog.Log($"Stopping state: {GetCurrentStateName()}");
        if (_currentState is not { } state)
        {
            networkLog.LogError("State null was stopped. This should not happen.");
            return;
        }
        // The order matters. The field is cleared first, so a success reported from now on is
        // refused. Cleanup removes the listeners before Stop, as closing the connection may raise
        // events that would count as a new failure. The callbacks are emptied only after Stop,
        // because TCPStop uses the Disconnect callback.
        _currentState = null;
        state.Cleanup();
        state.Stop();
        state.SetCallbacks((_, _) => { }, _ => { }, () => { });
        OnStateEndedWithoutSuccess.InvokeSafe(state.StateType, error);
    }

    public virtual void Dispose()
    {
        // Handlers are removed before StopChain, so they aren't told about the stop that disposal
        // causes.
        OnStateEndedWithoutSuccess = null;
        OnStateSuccessEvent.removeAllEventListener();
        OnStateStartEvent.removeAllEventListener();
        _transitionFactory = null;
        StopChain();
        GC.SuppressFinalize(this);
    }
}
