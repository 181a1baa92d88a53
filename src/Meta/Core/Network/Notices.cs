using System.Reactive;

namespace Pexa.Meta.Network;

/// <summary>Tells the player of an error: a code of the server, the alias of a text, or a ban.</summary>
public interface IErrorNotifier<in T>
{
    /// <summary>Shown for each subscriber, who hears once when the player has confirmed it.</summary>
    IObservable<Unit> CreateNotify(T error);
}

/// <summary>Ends the connection, says why, and starts the game anew when the player has read it.</summary>
public interface IGameRestartScheduler
{
    void ScheduleRestartWithErrorNotify(int errorCode);
    void ScheduleRestartWithErrorNotify(string alias);

    /// <summary>What the device knows of the player is wiped.</summary>
    void ScheduleAccountErasedNotify();
}
