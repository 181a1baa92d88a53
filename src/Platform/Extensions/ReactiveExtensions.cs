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
    /// <summary>Passes the first value on at once, and further values only when the interval has passed since the last
    /// one. All others are dropped.</summary>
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

    /// <summary>Returns a time that never runs backwards. When frames are stepped manually, it is the time of those
    /// frames.</summary>
    static long Now() =>
        GameHost.Current is { Clock: null } host
            ? (long)Math.Round(host.RealTime * TimeSpan.TicksPerSecond)
            : Stopwatch.GetElapsedTime(0).Ticks;

    public static IObservable<Unit> OnClickAsObservable(this IButton button, TimeSpan interval) =>
        button.Clicked.SampleResponsive(interval);

    /// <summary>Reports each frame in which the key was pressed down.</summary>
    public static IObservable<Unit> ObserveKeyDown(this InputDevices devices, Key key, TimeSpan interval) =>
        Observable
            .Create<Unit>(observer =>
            {
                var host = GameHost.Current!;
                void CheckKey()
                {
                    if (devices.WasPressed(key))
                        observer.OnNext(Unit.Default);
                }
                host.FrameEnded += CheckKey;
                return () => host.FrameEnded -= CheckKey;
            })
            .SampleResponsive(interval);

    /// <summary>Shares one subscription among all current observers. With <paramref name="withBehavior"/>, a later
    /// observer gets the last value at once, or the default value if there was none yet.</summary>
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

    /// <summary>Returns the first value that matches the predicate, then completes.</summary>
    public static IObservable<T?> FirstOrDefaultWhere<T>(this IObservable<T> source, Func<T?, bool> predicate) =>
        source.FirstOrDefaultAsync(predicate).Where(predicate);

    /// <summary>Reports values for which one of the keys has changed. A value that changes both keys is reported
    /// twice.</summary>
    public static IObservable<T> DistinctUntilChanged<T, TKey, TKey2>(
        this IObservable<T> source,
        Func<T, TKey> keySelector,
        Func<T, TKey2> key2Selector
    ) => source.DistinctUntilChanged(keySelector).Merge(source.DistinctUntilChanged(key2Selector));
}

public static class DisposableExtensions
{
    /// <summary>Completes and disposes a subject. Exceptions of its observers are logged.</summary>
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
