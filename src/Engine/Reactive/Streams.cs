using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Hosting;

namespace Engine.Reactive;

/// <summary>Streams of frames and of game time, and operators for them. Values arrive on the main thread at the start
/// of a frame, before anything else runs in it.</summary>
public static class Streams
{
    /// <summary>Raised in each frame, after all timers.</summary>
    public static IObservable<FrameTime> EveryFrame => Observable.Defer(() => GameClock.Unscaled.Frames);

    /// <summary>Raised once, after this number of frames.</summary>
    public static IObservable<Unit> NextFrame(int frames = 1) =>
        EveryFrame.Skip(frames - 1).Take(1).Select(_ => Unit.Default);

    /// <summary>Raised once, after a frame has been drawn: this one or a later one.</summary>
    public static IObservable<Unit> EndOfFrame(int framesFromNow = 0) =>
        Observable.Create<Unit>(observer =>
        {
            var host = GameHost.Current!;
            var frame = host.FrameCount + framesFromNow;
            void Check()
            {
                if (host.FrameCount < frame)
                    return;
                host.FrameEnded -= Check;
                observer.OnNext(Unit.Default);
                observer.OnCompleted();
            }
            host.FrameEnded += Check;
            return () => host.FrameEnded -= Check;
        });

    /// <summary>Raised once, after this number of seconds.</summary>
    public static IObservable<Unit> After(float seconds, bool unscaled = false) =>
        Observable
            .Defer(() => Observable.Timer(TimeSpan.FromSeconds(seconds), Clock(unscaled)))
            .Select(_ => Unit.Default);

    /// <summary>Raised once, after this number of simulation steps has passed in game time.</summary>
    public static IObservable<Unit> AfterSteps(int steps, int stepsPerSecond = 60) =>
        Observable.Defer(() =>
        {
            var goal = StepAt(GameHost.Current!.Time) + steps;
            return EveryFrame.Where(time => StepAt(time) >= goal).Take(1).Select(_ => Unit.Default);

            long StepAt(FrameTime time) => (long)(time.Elapsed * stepsPerSecond + 1e-3);
        });

    /// <summary>Raised at regular intervals, first after one interval. After a long frame, the missed values follow at
    /// once.</summary>
    public static IObservable<Unit> Every(float seconds, bool unscaled = false) =>
        Observable.Create<Unit>(observer =>
        {
            var clock = Clock(unscaled);
            var scheduled = new SerialDisposable();
            var interval = TimeSpan.FromSeconds(Math.Max(seconds, 0.001f));
            var next = clock.Now;
            ScheduleNext();
            return scheduled;

            void ScheduleNext() =>
                scheduled.Disposable = clock.Schedule(
                    0,
                    (next += interval) - clock.Now,
                    (_, _) =>
                    {
                        observer.OnNext(Unit.Default);
                        while (!scheduled.IsDisposed && next + interval <= clock.Now)
                        {
                            next += interval;
                            observer.OnNext(Unit.Default);
                        }
                        if (!scheduled.IsDisposed)
                            ScheduleNext();
                        return Disposable.Empty;
                    }
                );
        });

    /// <summary>Runs work on a worker thread. It is started for each observer, and cancelled when the observer
    /// unsubscribes. The result or error is delivered on the main thread.</summary>
    public static IObservable<T> RunInBackground<T>(Func<CancellationToken, Task<T>> work) =>
        Observable.Create<T>(observer =>
        {
            var main = GameHost.Current!.MainThread;
            var cancellation = new CancellationDisposable();
            var outside = GameHost.Current?.BeginOutsideWork();
            Task.Run(async () =>
                {
                    using (outside)
                        return await work(cancellation.Token);
                })
                .ContinueWith(done =>
                    main.Post(() =>
                    {
                        if (cancellation.IsDisposed)
                            return;
                        if (!done.IsCompletedSuccessfully)
                            observer.OnError(
                                done.Exception?.InnerException
                                    ?? new TimeoutException("Work on a worker thread took too long.")
                            );
                        else
                        {
                            observer.OnNext(done.Result);
                            observer.OnCompleted();
                        }
                    })
                );
            return cancellation;
        });

    /// <summary>Reads a value now and in each frame, and raises it when it has changed.</summary>
    public static IObservable<T> Watch<T>(Func<T> value) =>
        EveryFrame.Select(_ => value()).StartWith(value).DistinctUntilChanged();

    static IObservable<T> StartWith<T>(this IObservable<T> source, Func<T> first) =>
        Observable.Defer(() => source.StartWith(first()));

    public static IObservable<T> DelayFrame<T>(this IObservable<T> source, int frames = 1) =>
        source.SelectMany(value => NextFrame(frames).Select(_ => value));

    /// <summary>Delays each value by this number of seconds.</summary>
    public static IObservable<T> Delay<T>(this IObservable<T> source, float seconds, bool unscaled = false) =>
        source.SelectMany(value => After(seconds, unscaled).Select(_ => value));

    /// <summary>Raises the last value once nothing else has come for this number of seconds.</summary>
    public static IObservable<T> Debounce<T>(this IObservable<T> source, float seconds, bool unscaled = false) =>
        source.Select(value => After(seconds, unscaled).Select(_ => value)).Switch();

    /// <summary>Raises the last value once nothing else has come for this number of frames.</summary>
    public static IObservable<T> DebounceFrames<T>(this IObservable<T> source, int frames = 1) =>
        source.Select(value => NextFrame(frames).Select(_ => value)).Switch();

    /// <summary>Raises the first value at once. Of those that follow in the same frame, only the last is raised, in the
    /// next frame.</summary>
    public static IObservable<T> OnePerFrame<T>(this IObservable<T> source) =>
        Observable.Defer(() =>
        {
            var host = GameHost.Current!;
            var lastFrame = -1L;
            return source
                .Select(value =>
                    host.FrameCount > lastFrame ? Observable.Return(value) : NextFrame().Select(_ => value)
                )
                .Switch()
                .Do(_ => lastFrame = host.FrameCount);
        });

    /// <summary>Raises each value together with the one before it, from the second value on.</summary>
    public static IObservable<(T Old, T New)> Pairwise<T>(this IObservable<T> source) =>
        source
            .Scan((count: 0, old: default(T)!, now: default(T)!), (pair, value) => (pair.count + 1, pair.now, value))
            .Where(pair => pair.count > 1)
            .Select(pair => (pair.old, pair.now));

    static GameClock Clock(bool unscaled) => unscaled ? GameClock.Unscaled : GameClock.Scaled;
}
