using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Hosting;

namespace Engine.Reactive;

/// <summary>Streams of frames and of the game's time, and the operators that go with them. All comes on the main thread, at the
/// start of a frame, before anything else has its turn in it.</summary>
public static class Streams
{
    /// <summary>After all timers of the frame.</summary>
    public static IObservable<FrameTime> EveryFrame => Observable.Defer(() => GameClock.Unscaled.Frames);

    /// <summary>Once, so many frames from now.</summary>
    public static IObservable<Unit> NextFrame(int frames = 1) =>
        EveryFrame.Skip(frames - 1).Take(1).Select(_ => Unit.Default);

    /// <summary>Once, when a frame has been drawn: this one, or a later one.</summary>
    public static IObservable<Unit> EndOfFrame(int framesFromNow = 0) =>
        Observable.Create<Unit>(observer =>
        {
            var host = GameHost.Current!;
            var frame = host.FrameCount + framesFromNow;
            void Look()
            {
                if (host.FrameCount < frame)
                    return;
                host.FrameEnded -= Look;
                observer.OnNext(Unit.Default);
                observer.OnCompleted();
            }
            host.FrameEnded += Look;
            return () => host.FrameEnded -= Look;
        });

    /// <summary>Once, after so many seconds.</summary>
    public static IObservable<Unit> After(float seconds, bool unscaled = false) =>
        Observable
            .Defer(() => Observable.Timer(TimeSpan.FromSeconds(seconds), Clock(unscaled)))
            .Select(_ => Unit.Default);

    /// <summary>Once, when the game's time has passed so many steps of the simulation.</summary>
    public static IObservable<Unit> AfterSteps(int steps, int stepsPerSecond = 60) =>
        Observable.Defer(() =>
        {
            var goal = StepAt(GameHost.Current!.Time) + steps;
            return EveryFrame.Where(time => StepAt(time) >= goal).Take(1).Select(_ => Unit.Default);

            long StepAt(FrameTime time) => (long)(time.Elapsed * stepsPerSecond + 1e-3);
        });

    /// <summary>Again and again, first after one interval. A long frame makes up for what it missed.</summary>
    public static IObservable<Unit> Every(float seconds, bool unscaled = false) =>
        Observable.Create<Unit>(observer =>
        {
            var clock = Clock(unscaled);
            var turn = new SerialDisposable();
            var interval = TimeSpan.FromSeconds(Math.Max(seconds, 0.001f));
            var next = clock.Now;
            Plan();
            return turn;

            void Plan() =>
                turn.Disposable = clock.Schedule(
                    0,
                    (next += interval) - clock.Now,
                    (_, _) =>
                    {
                        observer.OnNext(Unit.Default);
                        while (!turn.IsDisposed && next + interval <= clock.Now)
                        {
                            next += interval;
                            observer.OnNext(Unit.Default);
                        }
                        if (!turn.IsDisposed)
                            Plan();
                        return Disposable.Empty;
                    }
                );
        });

    /// <summary>Work on a worker thread, begun anew for each subscriber and called off when he leaves. Its result or its error comes on the
    /// main thread.</summary>
    public static IObservable<T> RunInBackground<T>(Func<CancellationToken, Task<T>> work) =>
        Observable.Create<T>(observer =>
        {
            var main = GameHost.Current!.MainThread;
            var wanted = new CancellationDisposable();
            var outside = GameHost.Current?.BeginOutsideWork();
            Task.Run(async () =>
                {
                    using (outside)
                        return await work(wanted.Token);
                })
                .ContinueWith(done =>
                    main.Post(() =>
                    {
                        if (wanted.IsDisposed)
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
            return wanted;
        });

    /// <summary>Looks at a value now and in each frame, and tells it when it is another.</summary>
    public static IObservable<T> Watch<T>(Func<T> value) =>
        EveryFrame.Select(_ => value()).StartWith(value).DistinctUntilChanged();

    static IObservable<T> StartWith<T>(this IObservable<T> source, Func<T> first) =>
        Observable.Defer(() => source.StartWith(first()));

    public static IObservable<T> DelayFrame<T>(this IObservable<T> source, int frames = 1) =>
        source.SelectMany(value => NextFrame(frames).Select(_ => value));

    /// <summary>Each value so many seconds later.</summary>
    public static IObservable<T> Delay<T>(this IObservable<T> source, float seconds, bool unscaled = false) =>
        source.SelectMany(value => After(seconds, unscaled).Select(_ => value));

    /// <summary>The last value, once nothing else came for so many seconds.</summary>
    public static IObservable<T> Debounce<T>(this IObservable<T> source, float seconds, bool unscaled = false) =>
        source.Select(value => After(seconds, unscaled).Select(_ => value)).Switch();

    /// <summary>The last value, once nothing else came for so many frames.</summary>
    public static IObservable<T> DebounceFrames<T>(this IObservable<T> source, int frames = 1) =>
        source.Select(value => NextFrame(frames).Select(_ => value)).Switch();

    /// <summary>The first value at once; of those that follow in the same frame only the last, in the next.</summary>
    public static IObservable<T> OnePerFrame<T>(this IObservable<T> source) =>
        Observable.Defer(() =>
        {
            var (host, told) = (GameHost.Current!, -1L);
            return source
                .Select(value => host.FrameCount > told ? Observable.Return(value) : NextFrame().Select(_ => value))
                .Switch()
                .Do(_ => told = host.FrameCount);
        });

    /// <summary>Each value with the one before it, from the second on.</summary>
    public static IObservable<(T Old, T New)> Pairwise<T>(this IObservable<T> source) =>
        source
            .Scan((count: 0, old: default(T)!, now: default(T)!), (pair, value) => (pair.count + 1, pair.now, value))
            .Where(pair => pair.count > 1)
            .Select(pair => (pair.old, pair.now));

    static GameClock Clock(bool unscaled) => unscaled ? GameClock.Unscaled : GameClock.Scaled;
}
