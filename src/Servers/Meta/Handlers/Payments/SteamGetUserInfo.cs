using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Kestro.Steam;

namespace Pexa.Servers.Handlers;

/// <summary>Answers that the player may buy in dollars, since there is no real store to ask.</summary>
sealed class SteamGetUserInfo : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request) =>
        new GetUserInfoResponse
        {
            State = "Active",
            Country = call.Player.CountryCode,
            Currency = "USD",
        };
}
