namespace Kestro.Networking;

/// <summary>Reason why a state of the chain has failed. A text can be converted to it.</summary>
public sealed class NetworkStateError
{
    public required string Error { get; init; }
    public string? Message { get; init; }
    public object? Payload { get; init; }

    public static implicit operator NetworkStateError(string error) => new() { Error = error };
}

/// <summary>State of the chain that establishes a session. It reports its result through callbacks, possibly already
/// during <see cref="Start"/>.</summary>
public abstract class NetworkStateBase
{
    /// <summary>Reports success. The data is passed to the transition, which chooses the next state.</summary>
    protected Action<object?> OnSuccess { get; private set; } = _ => { };
    protected Action<NetworkStateError> OnFail { get; private set; } = _ => { };
    protected Action Disconnect { get; private set; } = () => { };

    public virtual void SetCallbacks(
        Action<NetworkStateBase, object?> success,
        Action<NetworkStateError> fail,
        Action disconnect
    )
    {
        OnSuccess = data => success.InvokeSafe(this, data);
        OnFail = fail;
        Disconnect = disconnect;
    }

    public abstract void Start(object? data);

    /// <summary>Cancels the work of the state. Only called when the chain abandons it.</summary>
    public abstract void Stop();

    /// <summary>Removes listeners and timers, whatever the result was. A state must not report anything after the chain
    /// has left it.</summary>
    public virtual void Cleanup() { }

    public virtual Type StateType => GetType();

    public override string ToString() => GetType().Name;
}

/// <summary>Target of transitions that restart the chain.</summary>
public sealed class RestartChainHelperState : NetworkStateBase
{
    public override void Start(object? data) { }

    public override void Stop() { }
}

/// <summary>Target of transitions that keep the chain in its current state.</summary>
public sealed class StallChainHelperState : TCPNetworkState
{
    protected override void TCPStart(object? data) { }
}
