namespace Kestro.Networking;

/// <summary>Keeps the errors of a step from the chain: one in its start counts as its failure.</summary>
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

    public override void Stop() => Guarded(state.Stop);

    public override void Cleanup() => Guarded(state.Cleanup);

    static void Guarded(Action step)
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
