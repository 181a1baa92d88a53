namespace Pexa.Meta.Network;

/// <summary>When the player's logins lead to several saves, has him choose one and links them to it.</summary>
public sealed class UseCurrentOrChoosePlayerNetworkState(
    IUseCurrentOrChoosePlayerProvider provider,
    INetworkRequestsSender<MSP.Request> sender,
    IGameRestarter gameRestarter,
    ISecondaryGameService secondaryGameService,
    IQuorlIdGameService? quorlId = null
) : TCPNetworkState
{
    pexaDTO.ExtendedPlayer _player = null!;
    bool _isOver;

    protected override void TCPStart(object? data)
    {
        _player = ((GetPlayerData)data!).Player;
        Offer();
    }

    protected override void TCPCleanup() => _isOver = true;

    protected override void TCPStop()
    {
        provider.Stop();
        base.TCPStop();
    }

    void Offer() => provider.Start(_player, LinkAccount, OnDone);

    void LinkAccount(long playerId)
    {
        var token = quorlId?.isAuthorized() == true ? quorlId.GetAuthToken() : secondaryGameService.GetAuthToken();
        sender.send(
            MSP.Request.LINK_ACCOUNT,
            new pexaDTO.LinkAccountRequest { PlayerId = playerId, Token = token },
            e => OnLinked(e, playerId)
        );
    }

    /// <summary>Nothing is wiped unless the server has agreed.</summary>
    void OnLinked(NetworkEvent e, long playerId)
    {
        e.HandleErrors(ClientRequestError.ClientCanceled, ClientRequestError.ClientTimeout);
        if (_isOver)
            return;
        if (e.HandleErrors(pexaDTO.RequestErrorCode.AccountOfSameTypeLinked))
        {
            OnFail(e.ErrorCodeAsString());
            return;
        }
        if (!e.success)
        {
            Offer();
            return;
        }
        quorlId?.CleanRefreshToken();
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
        quorlId?.logout();
        gameRestarter.Restart("Cancel choose player progress");
    }
}
