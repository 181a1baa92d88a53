using Engine.Hosting;
using Engine.Tweens;
using Kestro.Networking;
using Kestro.Routines;

namespace Pexa.Platform;

public interface IGameRestarter
{
    void Restart(string reason);
    void Restart(int errorCode);

    /// <summary>How often this process has started over.</summary>
    int RestartCount { get; }
}

/// <summary>Takes the running game down to nothing and starts it again in the same process. Part by part, the youngest
/// first; what fails is logged and the rest goes on.</summary>
/// <param name="takeDown">The parts in the order in which they were started.</param>
/// <param name="start">Starts the first scene, once the frame is over.</param>
/// <param name="errors">Names the error codes that are given as reasons.</param>
public sealed class GameRestarter(
    IGameRestarterBehaviour behaviour,
    Func<IEnumerable<IDisposable>> takeDown,
    Action start,
    IErrorConverter? errors = null
) : IGameRestarter
{
    static int _restartCount;

    public int RestartCount => _restartCount;

    public void Restart(int errorCode) => Restart(errors?.ErrorCodeToString(errorCode) ?? $"{errorCode}");

    public void Restart(string reason)
    {
        Log.Info($"[Restart] Restart game! Reason: {reason}");
        behaviour.DoBeforeRestart(TearDown);
    }

    void TearDown()
    {
        Tween.KillAll();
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
