using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Reactive;
using Kestro.Routines;

namespace Pexa.Platform;

public interface IGameRestarter
{
    void Restart(string reason);

    /// <summary>How often this process has started over.</summary>
    int RestartCount { get; }
}

/// <summary>May hold a restart up until a running match has ended.</summary>
public interface IGameRestarterBehaviour
{
    void SetBeforeRestartAction(Action<Action>? action);
    void DoBeforeRestart(Action onComplete);
}

public sealed class GameRestarterBehaviour : IGameRestarterBehaviour
{
    Action<Action>? before;

    public void SetBeforeRestartAction(Action<Action>? action) => before = action;

    public void DoBeforeRestart(Action onComplete)
    {
        if (before is { } action) action(onComplete);
        else onComplete();
    }
}

/// <summary>Takes the running game down to nothing and starts it again in the same process. Part by part, the youngest first; what fails
/// is logged and the rest goes on.</summary>
/// <param name="takeDown">The parts in the order in which they were started.</param>
/// <param name="start">Starts the first scene, once the frame is over.</param>
public sealed class GameRestarter(IGameRestarterBehaviour behaviour, Func<IEnumerable<IDisposable>> takeDown, Action start) : IGameRestarter
{
    static int _restartCount;

    public int RestartCount => _restartCount;

    public void Restart(string reason)
    {
        Log.Info($"[Restart] Restart game! Reason: {reason}");
        behaviour.DoBeforeRestart(TearDown);
    }

    void TearDown()
    {
        foreach (var part in takeDown().Reverse().ToArray())
        {
            try
            {
                part.Dispose();
            }
            catch (Exception error)
            {
                Log.Error($"Game restart is failed! Reason: {error}");
            }
        }
        Routiner.Clear();
        Routiner.GoOnNextFrame(() =>
        {
            _restartCount++;
            GC.Collect();
            start();
        });
    }
}

/// <summary>While a match scene is loaded, a restart stops the match first; it waits no longer than five seconds for that.</summary>
/// <typeparam name="TStop">Asks the match to stop.</typeparam>
/// <typeparam name="TStopped">Says that it has.</typeparam>
public sealed class CoreGameRestarterBehaviourSetter<TStop, TStopped> : IDisposable where TStop : new()
{
    const float LongestWait = 5;
    const int FramesAfter = 5;

    readonly IGameRestarterBehaviour behaviour;

    public CoreGameRestarterBehaviourSetter(IGameRestarterBehaviour behaviour)
    {
        this.behaviour = behaviour;
        behaviour.SetBeforeRestartAction(BeforeAction);
    }

    static void BeforeAction(Action onComplete)
    {
        Log.Info("[Restart] Wait for stop client game");
        Routiner.Go(Wait());

        System.Collections.IEnumerator Wait()
        {
            var host = GameHost.Current!;
            var (end, stopped) = (host.RealTime + LongestWait, false);
            using var _ = MessageBroker.Default.Receive<TStopped>().Subscribe(_ => stopped = true);
            MessageBroker.Default.Publish(new TStop());
            while (!stopped && host.RealTime < end) yield return null;
            for (var frame = 0; stopped && frame < FramesAfter && host.RealTime < end; frame++) yield return null;
            onComplete();
        }
    }

    public void Dispose() => behaviour.SetBeforeRestartAction(null);
}
