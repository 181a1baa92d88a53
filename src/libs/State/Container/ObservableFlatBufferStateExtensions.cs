using System.Reactive.Linq;
using Engine.Hosting;

namespace Kestro.QuibGF.State.Container;

public static class ObservableFlatBufferStateExtensions
{
    /// <summary>Drops a value that equals the one before it. It keeps the last value that came, not the last that
    /// passed, so that no watcher holds on to the buffer of an old state.</summary>
    public static IObservable<T> DistinctUntilFlatBufferDataChanged<T>(this IObservable<T> source) =>
        Observable.Defer(() =>
        {
            var isFirst = true;
            T previous = default!;
            return source.Where(value =>
            {
                var changed = isFirst || !EqualityComparer<T>.Default.Equals(value, previous);
                isFirst = false;
                previous = value;
                return changed;
            });
        });

    /// <summary>A subscriber that fails on a value is logged and goes on listening; the sender notices
    /// nothing.</summary>
    public static IObservable<T> ToSafeObservable<T>(this IObservable<T> source) => new Guarded<T>(source);

    sealed class Guarded<T>(IObservable<T> source) : IObservable<T>
    {
        public IDisposable Subscribe(IObserver<T> observer) => source.Subscribe(new Guard<T>(observer));
    }

    sealed class Guard<T>(IObserver<T> observer) : IObserver<T>
    {
        public void OnNext(T value)
        {
            try
            {
                observer.OnNext(value);
            }
            catch (Exception error) when (!GameHost.IsStrict)
            {
                Log.Exception(error);
            }
        }

        public void OnError(Exception error) => observer.OnError(error);

        public void OnCompleted() => observer.OnCompleted();
    }
}
