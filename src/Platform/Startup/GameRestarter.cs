using Engine.Hosting;
using Engine.Tweens;
using Kestro.Networking;
using Kestro.Routines;

namespace Pexa.Platform;

public interface IGameRestarter
{
    void Restart(string reason);
    void Restart(int errorCode);

    /// <summary>Number of restarts in this process.</summary>
    int RestartCount { get; }
}

/// <summary>Shuts the running game down and starts it again in the same process. Its parts are disposed in reverse
/// order of their start. Errors are logged and don't stop the restart.</summary>
/// <param name="takeDown">Returns the parts to dispose, in the order in which they were started.</param>
/// <param name="start">Starts the first scene; called after the current frame.</param>
/// <param name="errors">Converts error codes to names for the log.</param>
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
