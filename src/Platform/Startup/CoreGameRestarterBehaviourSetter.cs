using Engine.Hosting;
using Engine.Reactive;
using Kestro.Routines;

namespace Pexa.Platform;

/// <summary>While a match scene is loaded, makes a restart of the game stop the match first. The restart waits for that
/// at most five seconds.</summary>
/// <typeparam name="TStop">Message that asks the match to stop.</typeparam>
/// <typeparam name="TStopped">Message that reports that the match has stopped.</typeparam>
public sealed class CoreGameRestarterBehaviourSetter<TStop, TStopped> : IDisposable
    where TStop : new()
{
    const float LongestWait = 5;
    const int FramesAfter = 5;

    readonly IGameRestarterBehaviour _behaviour;

    public CoreGameRestarterBehaviourSetter(IGameRestarterBehaviour behaviour)
    {
        _behaviour = behaviour;
        behaviour.SetBeforeRestartAction(BeforeAction);
    }

    static void BeforeAction(Action onComplete)
    {
        Log.Info("[Restart] Wait for stop client game");
        Routiner.Go(Wait());

        System.Collections.IEnumerator Wait()
        {
            var host = GameHost.Current!;
            var end = host.RealTime + LongestWait;
            var stopped = false;
            using var _ = MessageBroker.Default.Receive<TStopped>().Subscribe(_ => stopped = true);
            MessageBroker.Default.Publish(new TStop());
            while (!stopped && host.RealTime < end)
                yield return null;
            for (var frame = 0; stopped && frame < FramesAfter && host.RealTime < end; frame++)
                yield return null;
            onComplete();
        }
    }

    public void Dispose() => _behaviour.SetBeforeRestartAction(null);
}
