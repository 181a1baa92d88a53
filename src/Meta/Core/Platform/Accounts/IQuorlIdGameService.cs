using Kestro.Networking.Proto;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>The player's account with the maker of the game.</summary>
public interface IQuorlIdGameService
{
    /// <summary>Forgets the token.</summary>
    void CancelAuthorize();
    void logout();

    /// <summary>The account is linked to the device, which logs in for it.</summary>
    bool IsSilentLogin();
    void ConfirmQuorlIdLogin();
    void CleanRefreshToken();
    AuthToken GetAuthToken();
    bool isAuthorized();
}
