/*
 * Settles which save the player goes on with. The first Start turns the server's player into
 * plates and passes them to the second, which either finishes at once or queues a dialog.
 * Confirming calls linkAccount with the chosen player's id, and cancelling calls onDone with
 * false. Stop withdraws an open dialog without calling either.
 */
using Engine.Hosting;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>Lets the player choose a save when their logins lead to more than one.</summary>
public sealed class UseCurrentOrChoosePlayerProvider(
    IDialogDataQueue dialogDataQueue,
    IGameRestarter gameRestarter,
    IUserDataCleaner userDataCleaner
) : IUseCurrentOrChoosePlayerProvider
{
    ChoosePlayerProgressDialogData? _currentDialog;

    public void Start(pexaDTO.ExtendedPlayer extendedPlayer, Action<long> linkAccount, Action<bool>? onDone)
    {
        var player = extendedPlayer.PrimaryPlayer;
        var current = new pexaDTO.ShortPlayer
        {
            PlayerId = player.PlayerId,
            DisplayName = player.DisplayName,
            StylePoints = player.PlayerProgress?.StylePoints ?? 0,
        };
        var primary = new AccountPlateData(current, extendedPlayer.PrimaryAccount?.AuthType ?? AuthType.Device);
        Start(primary, GetSecondaryData(extendedPlayer), linkAccount, onDone);
    }

    public void Start(
        AccountPlateData primaryPlayer,
        IReadOnlyList<AccountPlateData> accountPlates,
        Action<long> linkAccount,
        Action<bool>? onDone
    )
    {
        // With current save 7, plates for 7 and 7 need no question, while 7 and 9 open the dialog.
        // An empty list also ends here, as All is true for it.
        if (accountPlates.All(plate => plate.ShortPlayer.PlayerId == primaryPlayer.ShortPlayer.PlayerId))
        {
            onDone?.Invoke(true);
            return;
        }
        // The second request gets no callback; the first dialog stays open and still answers its
        // own caller.
        if (_currentDialog != null)
        {
            Log.Error("Attempts to show ChoosePlayerProgressDialog twice");
            return;
        }
        var dialog = _currentDialog = new ChoosePlayerProgressDialogData(primaryPlayer, accountPlates);
        // Stop clears the field before the callback runs, so the callback may call Start again.
        // The dialog already counts as answered, so Withdraw does nothing and the dialog closes
        // itself afterwards.
        dialog.OnConfirm.Do(_ => Stop()).Subscribe(plate => linkAccount(plate.ShortPlayer.PlayerId)).AddTo(dialog);
        dialog.OnCancel.Do(_ => Stop()).Subscribe(_ => onDone?.Invoke(false)).AddTo(dialog);
        dialogDataQueue.Enqueue(dialog);
    }

    public void Stop()
    {
        _currentDialog?.Withdraw();
        _currentDialog = null;
    }

    public void RestorePlayer()
    {
        userDataCleaner.Clean();
        gameRestarter.Restart("Restore player progress");
    }

    /// <summary>Lists the saves to choose from. Several logins may lead to the current save: it is listed for the first
    /// of them, and for the maker's account.</summary>
    static List<AccountPlateData> GetSecondaryData(pexaDTO.ExtendedPlayer player)
    {
        var plates = player
            .AllAccounts.Select(linked => new AccountPlateData(linked.ShortPlayer, linked.Account.AuthType))
            .ToList();
        // If a device login, another login and Quorl, in that order, lead to save 7 and a fourth
        // leads to 9, only the second is left out. When no plate is current, the index is -1 and
        // all plates stay.
        var firstCurrent = plates.FindIndex(IsCurrent);
        return
        [
            .. plates.Where(
                (plate, index) => !IsCurrent(plate) || index == firstCurrent || plate.AuthType == AuthType.Quorl
            ),
        ];

        bool IsCurrent(AccountPlateData plate) => plate.ShortPlayer.PlayerId == player.PrimaryPlayer.PlayerId;
    }
}
