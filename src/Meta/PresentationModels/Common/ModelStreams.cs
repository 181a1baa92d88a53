namespace Pexa.Meta.PresentationModels;

/// <summary>The few shapes of stream that all models use.</summary>
public static class ModelStreams
{
    public static void Raise(this ReactiveEvent<Unit> signal) => signal.Raise(Unit.Default);

    /// <summary>Gives each subscriber the value at once and again after every signal, changed or not.</summary>
    public static IObservable<T> NowAndOnEach<T>(this IObservable<Unit> signal, Func<T> value) =>
        Observable.Create<T>(observer =>
        {
            observer.OnNext(value());
            return signal.Subscribe(_ => observer.OnNext(value()));
        });

    public static IObservable<Unit> AsSignal<T>(this IObservable<T> source) => source.Select(_ => Unit.Default);
}
