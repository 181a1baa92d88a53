using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using Kestro.Steam;

namespace Pexa.Servers.Handlers;

/// <summary>There is no store to ask, so every player may buy, in dollars.</summary>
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
