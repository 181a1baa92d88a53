namespace Pexa.Meta.PresentationModels;

/// <summary>Extension methods for the streams of presentation models.</summary>
public static class ModelStreams
{
    public static void Raise(this ReactiveEvent<Unit> signal) => signal.Raise(Unit.Default);

    /// <summary>Emits the value on subscription, and again after every signal, even if it hasn't changed.</summary>
    public static IObservable<T> NowAndOnEach<T>(this IObservable<Unit> signal, Func<T> value) =>
        Observable.Create<T>(observer =>
        {
            observer.OnNext(value());
            return signal.Subscribe(_ => observer.OnNext(value()));
        });

    public static IObservable<Unit> AsSignal<T>(this IObservable<T> source) => source.Select(_ => Unit.Default);
}
