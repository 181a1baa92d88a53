using System.Collections;
using Kestro.Routines;

namespace Kestro.Networking;

/// <summary>A request that waits for its answer. Its time-out counts frames of at most a tenth of a second, so that
/// time in which the program stood still doesn't count.</summary>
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

    /// <summary>Forgets who belongs to the target. Whether nobody is left to tell.</summary>
    public bool DeleteDelegates(object target)
    {
        foreach (var one in Delegate.EnumerateInvocationList(callback))
            if (ReferenceEquals(one.Target, target))
                callback -= one;
        return callback == null;
    }

    /// <summary>Forgets the first of its callbacks that is among the given ones. Whether nobody is left to
    /// tell.</summary>
    public bool DeleteDelegates(Action<NetworkEvent> callbacks)
    {
        Action<NetworkEvent>[] all = [.. Delegate.EnumerateInvocationList(callbacks)];
        return DeleteDelegates(all, new int[all.Length]);
    }

    /// <inheritdoc cref="DeleteDelegates(Action{NetworkEvent})"/>
    /// <param name="counter">Counts it where it stands among them.</param>
    public bool DeleteDelegates(IList<Action<NetworkEvent>> callbacks, int[] counter)
    {
        foreach (var one in Delegate.EnumerateInvocationList(callback))
        {
            var index = callbacks.IndexOf(one);
            if (index < 0)
                continue;
            callback -= one;
            counter[index]++;
            break;
        }
        return callback == null;
    }
}
