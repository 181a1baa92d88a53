namespace Kestro.Networking;

/// <summary>Why a step of the chain failed. A text alone will do.</summary>
public sealed class NetworkStateError
{
    public required string Error { get; init; }
    public string? Message { get; init; }
    public object? Payload { get; init; }

    public static implicit operator NetworkStateError(string error) => new() { Error = error };
}

/// <summary>One step on the way to an active session. It reports how it ended, also from within its start.</summary>
public abstract class NetworkStateBase
{
    /// <summary>The data goes to the transition, which picks the next step.</summary>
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

    /// <summary>Gives up what it is doing. Only for a step that the chain abandons.</summary>
    public abstract void Stop();

    /// <summary>Lets go of listeners and timers, however it ended: a step that the chain has left must not report any
    /// more.</summary>
    public virtual void Cleanup() { }

    public virtual Type StateType => GetType();

    public override string ToString() => GetType().Name;
}

/// <summary>A transition that leads here makes the chain begin again.</summary>
public sealed class RestartChainHelperState : NetworkStateBase
{
    public override void Start(object? data) { }

    public override void Stop() { }
}

/// <summary>A transition that leads here leaves the chain where it is.</summary>
public sealed class StallChainHelperState : TCPNetworkState
{
    protected override void TCPStart(object? data) { }
}
