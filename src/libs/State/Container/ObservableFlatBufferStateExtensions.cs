using System.Reactive.Linq;
using Engine.Hosting;

namespace Kestro.QuibGF.State.Container;

public static class ObservableFlatBufferStateExtensions
{
    /// <summary>Drops values that equal the previous one. It always keeps the latest value for the comparison, even if
    /// that was dropped, so that no observer keeps the buffer of an old state in memory.</summary>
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

    /// <summary>Logs exceptions of subscribers. They stay subscribed, and the sender isn't affected.</summary>
    public static IObservable<T> ToSafeObservable<T>(this IObservable<T> source) => new SafeObservable<T>(source);

    sealed class SafeObservable<T>(IObservable<T> source) : IObservable<T>
    {
        public IDisposable Subscribe(IObserver<T> observer) => source.Subscribe(new SafeObserver<T>(observer));
    }

    sealed class SafeObserver<T>(IObserver<T> observer) : IObserver<T>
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
