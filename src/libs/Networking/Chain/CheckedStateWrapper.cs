/*
 * Stands between NetworkChain and a state, so that an exception in the state's code is logged and
 * doesn't reach the chain. Type and name are those of the inner state, which keeps the chain's
 * comparisons and log texts independent of the wrapper.
 */
namespace Kestro.Networking;

/// <summary>Catches the exceptions of a state. An exception at its start counts as a failure of the state.</summary>
sealed class CheckedStateWrapper(NetworkStateBase state) : NetworkStateBase
{
    public NetworkStateBase GetWrappedState() => state;

    public override Type StateType => state.StateType;

    public override string ToString() => state.ToString();

    public override void SetCallbacks(
        Action<NetworkStateBase, object?> success,
        Action<NetworkStateError> fail,
        Action disconnect
    )
    {
        base.SetCallbacks(success, fail, disconnect);
        // The inner state reports straight to the chain, with itself as the caller. The wrapper
        // needs the callbacks too, to report an exception from Start.
        state.SetCallbacks(success, fail, disconnect);
    }

    public override void Start(object? data)
    {
        try
        {
            state.Start(data);
        }
        catch (Exception error)
        {
            Log.Exception(error);
            OnFail.InvokeSafe($"Start caused an exception: {error.Message}");
        }
    }

    public override void Stop() => RunSafely(state.Stop);

    public override void Cleanup() => RunSafely(state.Cleanup);

    /// <summary>
    /// Only logs, so that an exception in Cleanup doesn't keep the chain from calling Stop
    /// afterwards.
    /// </summary>
    static void RunSafely(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }
}
