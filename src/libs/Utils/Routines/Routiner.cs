using System.Collections;
using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Routines;

/// <summary>One lasting place for what runs every frame, about once a second, in steps or after a while. Main thread
/// only; it lives on the _host whose frames the thread runs.</summary>
public static class Routiner
{
    const float EPSILON = 0.0001f;

    [ThreadStatic]
    static RoutinerBehaviour? _instance;

    [ThreadStatic]
    static GameHost? _host;

    static RoutinerBehaviour? Live =>
        _instance is { IsDestroyed: false } && _host == GameHost.Current ? _instance : null;

    /// <summary>Made on first use.</summary>
    public static RoutinerBehaviour instance
    {
        get
        {
            if (Live is { } live)
                return live;
            _host = GameHost.Current ?? throw new InvalidOperationException("Routiner is not supported in Editor Mode");
            return _instance = LastingStage.Of(_host).Create("_routine").Add<RoutinerBehaviour>();
        }
    }

    public static Routine Go(IEnumerator routine) => instance.Go(routine);

    public static void Stop(Routine? routine) => Live?.Stop(routine);

    public static void AddUpdate(Action? callback) => instance.AddUpdate(callback);

    public static void RemoveUpdate(Action? callback) => Live?.RemoveUpdate(callback);

    public static void AddSecondTick(Action? callback) => instance.AddSecondTick(callback);

    public static void RemoveSecondTick(Action? callback) => Live?.RemoveSecondTick(callback);

    /// <summary>Calls back after so many seconds of real time; <see cref="Stop"/> cancels it.</summary>
    public static Routine GoDelayed(Action callback, float delay)
    {
        return Go(Steps());

        IEnumerator Steps()
        {
            yield return WaitForRealSeconds(delay);
            callback();
        }
    }

    /// <summary>Starts the steps after so many seconds of real time.</summary>
    public static Routine GoDelayed(IEnumerator routine, float delay)
    {
        return Go(Steps());

        IEnumerator Steps()
        {
            yield return WaitForRealSeconds(delay);
            yield return routine;
        }
    }

    /// <summary>Calls back at the end of this frame, once it has been drawn.</summary>
    public static Routine GoOnNextFrame(Action callback)
    {
        return Go(Steps());

        IEnumerator Steps()
        {
            yield return EndOfFrame.Wait;
            callback();
        }
    }

    public static IEnumerator WaitForRealSeconds(float delay)
    {
        var running = GameHost.Current!;
        var start = running.RealTime;
        while (running.RealTime <= start + delay + EPSILON)
            yield return null;
    }

    /// <summary>Runs all steps at once, those of nested routines too; waits take no time.</summary>
    public static void GoImmediate(IEnumerator routine)
    {
        while (routine.MoveNext())
            if (routine.Current is IEnumerator inner)
                GoImmediate(inner);
    }

    public static void Clear()
    {
        Log.Info("Routiner Clear");
        Live?.Object.Destroy();
        _instance = null;
    }
}
