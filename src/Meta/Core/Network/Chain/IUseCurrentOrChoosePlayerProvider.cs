using Kestro.Networking.Proto;
using pexaDTO;

namespace Pexa.Meta.Network;

/// <summary>One of the players that the accounts of this login belong to.</summary>
public sealed record AccountPlateData(
    ShortPlayer ShortPlayer,
    AuthType AuthType = AuthType.Device,
    bool NewGame = false
);

/// <summary>Lets the user choose which player to keep, if their accounts belong to several.</summary>
public interface IUseCurrentOrChoosePlayerProvider
{
    /// <param name="linkAccount">Is called with the id of the chosen player.</param>
    /// <param name="onDone">Is called with true if there is nothing to choose, and with false if the user
    /// cancels.</param>
    void Start(ExtendedPlayer extendedPlayer, Action<long> linkAccount, Action<bool>? onDone);
    void Start(
        AccountPlateData primaryPlayer,
        IReadOnlyList<AccountPlateData> accountPlates,
        Action<long> linkAccount,
        Action<bool>? onDone
    );
    void Stop();

    /// <summary>Deletes the player's data on this device and restarts the game.</summary>
    void RestorePlayer();
}
