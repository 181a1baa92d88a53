using System.Collections;
using Engine.Hosting;
using Engine.Scenes;

namespace Kestro.Routines;

/// <summary>Runs callbacks every frame, every second or after a delay, and routines step by step. It survives changes
/// of the scene and belongs to the host of the current thread. Use it on the main thread only.</summary>
public static class Routiner
{
    const float EPSILON = 0.0001f;

    [ThreadStatic]
    static RoutinerBehaviour? _instance;

    [ThreadStatic]
    static GameHost? _host;

    static RoutinerBehaviour? Existing =>
        _instance is { IsDestroyed: false } && _host == GameHost.Current ? _instance : null;

    /// <summary>The behaviour that runs the routines; created on first use.</summary>
    public static RoutinerBehaviour instance
    {
        get
        {
            if (Existing is { } live)
                return live;
            _host = GameHost.Current ?? throw new InvalidOperationException("Routiner is not supported in Editor Mode");
            return _instance = LastingStage.Of(_host).Create("_routine").Add<RoutinerBehaviour>();
        }
    }

    public static Routine Go(IEnumerator routine) => instance.Go(routine);

    public static void Stop(Routine? routine) => Existing?.Stop(routine);

    public static void AddUpdate(Action? callback) => instance.AddUpdate(callback);

    public static void RemoveUpdate(Action? callback) => Existing?.RemoveUpdate(callback);

    public static void AddSecondTick(Action? callback) => instance.AddSecondTick(callback);

    public static void RemoveSecondTick(Action? callback) => Existing?.RemoveSecondTick(callback);

    /// <summary>Calls back after a delay in seconds of real time. <see cref="Stop"/> cancels it.</summary>
    public static Routine GoDelayed(Action callback, float delay)
    {
        return Go(Steps());

        IEnumerator Steps()
        {
            yield return WaitForRealSeconds(delay);
            callback();
        }
    }

    /// <summary>Starts a routine after a delay in seconds of real time.</summary>
    public static Routine GoDelayed(IEnumerator routine, float delay)
    {
        return Go(Steps());

        IEnumerator Steps()
        {
            yield return WaitForRealSeconds(delay);
            yield return routine;
        }
    }

    /// <summary>Calls back at the end of this frame, after it has been drawn.</summary>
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

    /// <summary>Runs all steps of a routine and its nested routines at once, without waiting.</summary>
    public static void GoImmediate(IEnumerator routine)
    {
        while (routine.MoveNext())
            if (routine.Current is IEnumerator inner)
                GoImmediate(inner);
    }

    public static void Clear()
    {
        Log.Info("Routiner Clear");
        Existing?.Object.Destroy();
        _instance = null;
    }
}
