/*
 * Implements the interfaces for notices, restarts and the choice of a player without showing
 * anything. Notices and restart requests end in Tell, which logs them as errors and returns an
 * observable that never fires. Questions about the player are answered at once with true, without
 * a call to linkAccount.
 */
using System.Reactive;
using System.Reactive.Linq;
using Engine.Hosting;
using Pexa.Meta.Network;

namespace Pexa.Meta.Installers;

/// <summary>Stands behind a session that has no dialogs: what the player would be told or asked is only logged.</summary>
sealed class LoggedNotices
    : IErrorNotifier<int>,
        IErrorNotifier<string>,
        IErrorNotifier<quibDTO.BanEventData>,
        IGameRestartScheduler,
        IUseCurrentOrChoosePlayerProvider
{
    public IObservable<Unit> CreateNotify(int error) => Tell(error);

    public IObservable<Unit> CreateNotify(string error) => Tell(error);

    public IObservable<Unit> CreateNotify(quibDTO.BanEventData error) => Tell(error);

    /// <summary>
    /// No restart follows. The code is logged, and the observable from Tell is dropped.
    /// </summary>
    public void ScheduleRestartWithErrorNotify(int errorCode) => Tell(errorCode);

    public void ScheduleRestartWithErrorNotify(string alias) => Tell(alias);

    public void ScheduleAccountErasedNotify() => Tell("account erased");

    /// <summary>
    /// The callback runs before this method returns, and a null callback is skipped.
    /// </summary>
    public void Start(pexaDTO.ExtendedPlayer extendedPlayer, Action<long> linkAccount, Action<bool>? onDone) =>
        onDone?.Invoke(true);

    public void Start(
        AccountPlateData primaryPlayer,
        IReadOnlyList<AccountPlateData> accountPlates,
        Action<long> linkAccount,
        Action<bool>? onDone
    ) => onDone?.Invoke(true);

    public void Stop() { }

    public void RestorePlayer() => Tell("another save");

    static IObservable<Unit> Tell(object notice)
    {
        Log.Error($"There is no dialog for this notice: {notice}");
        // Never neither emits nor completes, so a caller that waits for the notice to be closed
        // doesn't go on. The log entry above needs no subscriber, as it is written during the
        // call.
        return Observable.Never<Unit>();
    }
}
