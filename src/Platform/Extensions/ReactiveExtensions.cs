using System.Diagnostics;
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Engine.Hosting;
using Engine.Input;
using Engine.UI;

namespace Pexa.Platform;

public static class ReactiveExtensions
{
    /// <summary>Lets the first value through at once, and the next only when the interval has passed since. The rest is
    /// gone.</summary>
    public static IObservable<T> SampleResponsive<T>(this IObservable<T> source, TimeSpan interval)
    {
        ArgumentNullException.ThrowIfNull(source);
        return Observable.Create<T>(observer =>
        {
            var gate = new Lock();
            long? last = null;
            return source.Subscribe(value =>
            {
                lock (gate)
                {
                    if (last is { } before && Now() - before < interval.Ticks)
                        return;
                    observer.OnNext(value);
                    last = Now();
                }
            });
        });
    }

    /// <summary>A clock that nobody sets back. Where frames are run by hand, theirs.</summary>
    static long Now() =>
        GameHost.Current is { Clock: null } host
            ? (long)Math.Round(host.RealTime * TimeSpan.TicksPerSecond)
            : Stopwatch.GetElapsedTime(0).Ticks;

    public static IObservable<Unit> OnClickAsObservable(this IButton button, TimeSpan interval) =>
        button.Clicked.SampleResponsive(interval);

    /// <summary>Every frame in which the key went down.</summary>
    public static IObservable<Unit> ObserveKeyDown(this InputDevices devices, Key key, TimeSpan interval) =>
        Observable
            .Create<Unit>(observer =>
            {
                var host = GameHost.Current!;
                void Look()
                {
                    if (devices.WasPressed(key))
                        observer.OnNext(Unit.Default);
                }
                host.FrameEnded += Look;
                return () => host.FrameEnded -= Look;
            })
            .SampleResponsive(interval);

    /// <summary>Shares one subscription among all who listen at the same time. With behaviour, who comes later gets the
    /// last value at once, or the type's default when there was none yet.</summary>
    public static IObservable<T> Reuse<T>(this IObservable<T> observable, bool withBehavior)
    {
        var gate = new Lock();
        ISubject<T>? subject = null;
        RefCountDisposable? resource = null;
        return Observable.Create<T>(observer =>
        {
            lock (gate)
            {
                if (resource is not { IsDisposed: false })
                {
                    ISubject<T> made = withBehavior ? new BehaviorSubject<T>(default!) : new Subject<T>();
                    subject = made;
                    var source = observable.Subscribe(made.OnNext);
                    resource = new RefCountDisposable(
                        new CompositeDisposable(Disposable.Create(made.CompleteAndDispose), source)
                    );
                }
                return new CompositeDisposable(resource.GetDisposable(), resource, subject!.Subscribe(observer.OnNext));
            }
        });
    }

    /// <summary>The first value that will do, and then the end.</summary>
    public static IObservable<T?> FirstOrDefaultWhere<T>(this IObservable<T> source, Func<T?, bool> predicate) =>
        source.FirstOrDefaultAsync(predicate).Where(predicate);

    /// <summary>Changes of either key; a value that changes both comes twice.</summary>
    public static IObservable<T> DistinctUntilChanged<T, TKey, TKey2>(
        this IObservable<T> source,
        Func<T, TKey> keySelector,
        Func<T, TKey2> key2Selector
    ) => source.DistinctUntilChanged(keySelector).Merge(source.DistinctUntilChanged(key2Selector));
}

public static class DisposableExtensions
{
    /// <summary>An error of who listens is logged.</summary>
    public static void CompleteAndDispose<T>(this ISubject<T>? subject)
    {
        try
        {
            subject?.OnCompleted();
        }
        catch (Exception error)
        {
            Log.Error(error.ToString());
        }
        (subject as IDisposable)?.Dispose();
    }
}
