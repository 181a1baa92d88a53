namespace Pexa.Meta.Network;

/// <summary>Schedules calls by the server's clock. Each stream gives its data once, in the first frame in which the
/// clock has reached the time.</summary>
public interface IPexaTimeDispatcher
{
    IObservable<object?> CallDelegateAtAsObservable(DateTime timestamp, object? data = null);

    /// <param name="tick">The time in milliseconds since 1970.</param>
    IObservable<object?> CallDelegateAtAsObservable(long tick, object? data = null);
}

public sealed class PexaTimeDispatcher(IServerTimeProvider serverTime)
    : TimeDispatcher,
        IPexaTimeDispatcher,
        IInitializable
{
    public void Initialize() => Start(serverTime);

    public IObservable<object?> CallDelegateAtAsObservable(DateTime timestamp, object? data = null) =>
        CallDelegateAtAsObservable((long)(timestamp.ToUniversalTime() - DateTime.UnixEpoch).TotalMilliseconds, data);

    public IObservable<object?> CallDelegateAtAsObservable(long tick, object? data = null) =>
        Observable.Create<object?>(observer =>
        {
            void Notify(object? value)
            {
                observer.OnNext(value);
                observer.OnCompleted();
            }
            CallDelegateAt(tick, Notify, data);
            return () => RemoveAction(Notify);
        });
}
