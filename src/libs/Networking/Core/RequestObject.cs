using System.Collections;
using Kestro.Routines;

namespace Kestro.Networking;

/// <summary>Request that waits for its answer. For the time-out, a frame counts as a tenth of a second at most, so that
/// pauses of the program don't count.</summary>
public class RequestObject(string cmd, Action<NetworkEvent>? callback, object? data)
{
    Routine? _timeoutRoutine;

    public string cmd { get; } = cmd;
    public Action<NetworkEvent>? callback { get; private set; } = callback;
    public object? data { get; } = data;

    public void Invoke(NetworkEvent e) => callback.InvokeSafe(e);

    public void StartTimeoutCoroutine(Action onTimeout, float timeout)
    {
        _timeoutRoutine = Routiner.Go(Steps());

        IEnumerator Steps()
        {
            yield return EndOfFrame.Wait;
            for (var elapsed = 0f; elapsed < timeout; elapsed += TimeExtensions.GetBoundDeltaTime())
                yield return EndOfFrame.Wait;
            onTimeout.InvokeSafe();
        }
    }

    public void StopTimeoutCoroutine()
    {
        Routiner.Stop(_timeoutRoutine);
        _timeoutRoutine = null;
    }

    /// <summary>Removes the callbacks of an object. Returns whether no callback is left.</summary>
    public bool DeleteDelegates(object target)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(callback))
            if (ReferenceEquals(handler.Target, target))
                callback -= handler;
        return callback == null;
    }

    /// <summary>Removes the first callback that is also in the given ones. Returns whether no callback is
    /// left.</summary>
    public bool DeleteDelegates(Action<NetworkEvent> callbacks)
    {
        Action<NetworkEvent>[] all = [.. Delegate.EnumerateInvocationList(callbacks)];
        return DeleteDelegates(all, new int[all.Length]);
    }

    /// <inheritdoc cref="DeleteDelegates(Action{NetworkEvent})"/>
    /// <param name="counter">Counts removed callbacks by their index in <paramref name="callbacks"/>.</param>
    public bool DeleteDelegates(IList<Action<NetworkEvent>> callbacks, int[] counter)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(callback))
        {
            var index = callbacks.IndexOf(handler);
            if (index < 0)
                continue;
            callback -= handler;
            counter[index]++;
            break;
        }
        return callback == null;
    }
}
