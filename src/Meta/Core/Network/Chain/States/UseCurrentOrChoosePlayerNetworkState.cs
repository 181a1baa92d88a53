/*
 * Gives the loaded player to the provider, which calls back with a chosen player or with the end
 * of the choice. A chosen player leads to a link request, whose answer ends the step, opens the
 * choice again or restores the other player. The step must get a GetPlayerData as its input.
 */
namespace Pexa.Meta.Network;

/// <summary>If the player's accounts belong to several players, lets them choose one and links the account to
/// it.</summary>
public sealed class UseCurrentOrChoosePlayerNetworkState(
    IUseCurrentOrChoosePlayerProvider provider,
    INetworkRequestsSender<MSP.Request> sender,
    IGameRestarter gameRestarter,
    ISecondaryGameService secondaryGameService,
    IQuorlIdGameService? quorlId = null
) : TCPNetworkState
{
    pexaDTO.ExtendedPlayer _player = null!;
    /// <summary>
    /// Set at cleanup, so that a late answer to the link request can't end a step that is already
    /// over.
    /// </summary>
    bool _isOver;

    protected override void TCPStart(object? data)
    {
        _player = ((GetPlayerData)data!).Player;
        LetPlayerChoose();
    }

    protected override void TCPCleanup() => _isOver = true;

    protected override void TCPStop()
    {
        provider.Stop();
        base.TCPStop();
    }

    void LetPlayerChoose() => provider.Start(_player, LinkAccount, OnDone);

    void LinkAccount(long playerId)
    {
        var token = quorlId?.isAuthorized() == true ? quorlId.GetAuthToken() : secondaryGameService.GetAuthToken();
        sender.send(
            MSP.Request.LINK_ACCOUNT,
            new pexaDTO.LinkAccountRequest { PlayerId = playerId, Token = token },
            e => OnLinked(e, playerId)
        );
    }

    /// <summary>Handles the server's answer. The data on this device is only deleted if the server has linked the
    /// account.</summary>
    void OnLinked(NetworkEvent e, long playerId)
    {
        e.HandleErrors(ClientRequestError.ClientCanceled, ClientRequestError.ClientTimeout);
        if (_isOver)
            return;
        // This error ends the step, while the failures below only open the choice again. It must
        // therefore be checked before the general test of success.
        if (e.HandleErrors(pexaDTO.RequestErrorCode.AccountOfSameTypeLinked))
        {
            OnFail(e.ErrorCodeAsString());
            return;
        }
        if (!e.success)
        {
            LetPlayerChoose();
            return;
        }
        quorlId?.CleanRefreshToken();
        // If player 7 is loaded and 7 was chosen, the loaded data is still right and the chain
        // goes on. If 9 was chosen, the provider has to restore that player, and the step isn't
        // ended here.
        if (playerId == _player.PrimaryPlayer.PlayerId)
            OnSuccess(null);
        else
            provider.RestorePlayer();
    }

    void OnDone(bool hasNothingToChoose)
    {
        if (hasNothingToChoose)
        {
            OnSuccess(null);
            return;
        }
        // The choice was cancelled. The game restarts signed out instead of going on with the
        // loaded player.
        quorlId?.logout();
        gameRestarter.Restart("Cancel choose player progress");
    }
}
