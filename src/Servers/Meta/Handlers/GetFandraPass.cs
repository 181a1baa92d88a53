using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class GetFandraPass : StateHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request) =>
        new FandraPassRefreshResponse { CurrentSeason = call.Player.FandraPassSeason ??= new FandraPassPlayerSeason() };
}
