using System.Diagnostics;
using Engine.Hosting;

namespace Pexa.Common.LocoStateMachine;

public enum ServerOrClient
{
    Server,
    Client,
}

/// <summary>Singleton with everything that simulation code needs to know about its world and the current tick. It is
/// created once physics, network time and characters exist, and is updated several times in each tick.</summary>
public partial struct WorldContext : IComponent
{
    public FixedString128 WorldName;
    public ServerOrClient ServerOrClient;
    public NetworkTick CurrentTick;
    public NetworkTime NT;
    public int SimulationTickRate;

    /// <summary>Duration of a tick in seconds.</summary>
    public float DT;
    public PhysicsWorld PhysicsWorld;
    public Vector3 Gravity;

    public readonly bool CurrentTickIsNewerThan(NetworkTick tick) => tick.IsValid && CurrentTick.IsNewerThan(tick);

    /// <summary>Seconds since a tick; 0 if the tick is invalid.</summary>
    public readonly float SecondsSince(NetworkTick tick) => tick.IsValid ? DT * CurrentTick.TicksSince(tick) : 0;

    /// <summary>Returns the tick that is `seconds` from now.</summary>
    public readonly NetworkTick TickIn(float seconds) => TickAfter(CurrentTick, seconds);

    public readonly NetworkTick TickAfter(NetworkTick tick, float seconds) =>
        tick.Add(TimeExtensions.TicksByRate(seconds, SimulationTickRate));

    // Each line of the log contains the tick, the world, and whether the tick is being replayed.
    public readonly void Log(FixedString128 message) => LogInternal(message.Text, LogLevel.Info);

    public readonly void LogWarning(FixedString128 message) => LogInternal(message.Text, LogLevel.Warning);

    public readonly void LogError(FixedString128 message) => LogInternal(message.Text, LogLevel.Error);

    public readonly void LargeLog(FixedString512 message) => LogInternal(message.Text, LogLevel.Info);

    [Conditional("PEXA_VERBOSE")]
    public readonly void Verbose(FixedString128 message, LogLevel level) => LogInternal(message.Text, level);

    public readonly void LogInternal(string message, LogLevel logType)
    {
        var phase =
            !NT.InPredictionLoop ? "OutsidePredictionLoop"
            : NT.IsFirstTimeFullyPredictingTick ? "Forward"
            : "Re-simulate";
        var line = new FixedString512($"[{CurrentTick}][{phase}][{WorldName}] {message}").Text;
        switch (logType)
        {
            case LogLevel.Error or LogLevel.Assert or LogLevel.Exception:
                Engine.Hosting.Log.Error(line);
                break;
            case LogLevel.Warning:
                Engine.Hosting.Log.Warning(line);
                break;
            case LogLevel.Info:
                Engine.Hosting.Log.Info(line);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(logType));
        }
    }
}
