using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>What the player did while the server was away comes first.</summary>
sealed class GetPlayer : MetaHandler<GetPlayerRequest>
{
    protected override IMessage Handle(MetaCall call, GetPlayerRequest request)
    {
        OfflineReplay.Run(call, request.OfflineRequestBatch);
        return Extended(call);
    }

    public static ExtendedPlayer Extended(MetaCall call)
    {
        var account = new quibDTO.Account
        {
            Login = call.Session.Login,
            AuthType = Kestro.Networking.Proto.AuthType.Device,
        };
        var short_ = new ShortPlayer
        {
            PlayerId = call.Player.PlayerId,
            DisplayName = call.Player.DisplayName,
            StylePoints = call.Player.PlayerProgress?.StylePoints ?? 0,
        };
        return new ExtendedPlayer
        {
            PrimaryPlayer = call.Player,
            PrimaryAccount = account,
            Timestamp = ServerClock.Now,
            AllAccounts =
            {
                new ExtendedPlayerAccount { ShortPlayer = short_, Account = account },
            },
        };
    }
}
