using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Nobody reads the events here.</summary>
sealed class Log : MetaHandler<LogRequest>
{
    protected override IMessage? Handle(MetaCall call, LogRequest request) => null;
}
