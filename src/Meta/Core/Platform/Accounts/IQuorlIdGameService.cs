using Kestro.Networking.Proto;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>The player's account at the maker of the game.</summary>
public interface IQuorlIdGameService
{
    /// <summary>Discards the token.</summary>
    void CancelAuthorize();
    void logout();

    /// <summary>Whether the account is linked to the device, so that the device can log in for it.</summary>
    bool IsSilentLogin();
    void ConfirmQuorlIdLogin();
    void CleanRefreshToken();
    AuthToken GetAuthToken();
    bool isAuthorized();
}
