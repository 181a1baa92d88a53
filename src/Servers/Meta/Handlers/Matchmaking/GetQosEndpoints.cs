using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class GetQosEndpoints : MetaHandler<Empty>
{
    protected override IMessage Handle(MetaCall call, Empty request) =>
        new MatchmakerQosService
        {
            Servers =
            {
                new MatchmakerQosServer { Region = "local", Endpoints = { call.Server.Echo.Address } },
            },
        };
}
