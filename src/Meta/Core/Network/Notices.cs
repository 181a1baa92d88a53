using System.Reactive;

namespace Pexa.Meta.Network;

/// <summary>Shows an error to the player. The error is a code of the server, the key of a text, or a ban.</summary>
public interface IErrorNotifier<in T>
{
    /// <summary>Returns a stream that shows the error to the player when it is subscribed to, and fires once when they
    /// have confirmed it.</summary>
    IObservable<Unit> CreateNotify(T error);
}

/// <summary>Closes the connection, tells the player why, and restarts the game once they have read it.</summary>
public interface IGameRestartScheduler
{
    void ScheduleRestartWithErrorNotify(int errorCode);
    void ScheduleRestartWithErrorNotify(string alias);

    /// <summary>Deletes the player's data on this device, tells them that their account was erased, and restarts the
    /// game.</summary>
    void ScheduleAccountErasedNotify();
}
