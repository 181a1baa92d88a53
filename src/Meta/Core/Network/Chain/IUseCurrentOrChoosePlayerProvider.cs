using Kestro.Networking.Proto;
using pexaDTO;

namespace Pexa.Meta.Network;

/// <summary>One of the saves that a player's logins lead to.</summary>
public sealed record AccountPlateData(
    ShortPlayer ShortPlayer,
    AuthType AuthType = AuthType.Device,
    bool NewGame = false
);

/// <summary>Asks which save to keep, when there are several.</summary>
public interface IUseCurrentOrChoosePlayerProvider
{
    /// <param name="linkAccount">Gets the id of the chosen player.</param>
    /// <param name="onDone">True when there is nothing to choose, false when the player won't.</param>
    void Start(ExtendedPlayer extendedPlayer, Action<long> linkAccount, Action<bool>? onDone);
    void Start(
        AccountPlateData primaryPlayer,
        IReadOnlyList<AccountPlateData> accountPlates,
        Action<long> linkAccount,
        Action<bool>? onDone
    );
    void Stop();

    /// <summary>Wipes the device's data and starts the game anew.</summary>
    void RestorePlayer();
}
