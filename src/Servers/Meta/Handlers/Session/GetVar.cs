/*
 * Looks up one of the player's variables; an unknown key gets a fallback value instead of an
 * error.
 */
using Google.Protobuf;
using Google.Protobuf.WellKnownTypes;

namespace Pexa.Servers.Handlers;

sealed class GetVar : MetaHandler<StringValue>
{
    protected override IMessage Handle(MetaCall call, StringValue request) =>
        new StringValue { Value = call.Player.Vars.TryGetValue(request.Value, out var value) ? value : "" };
}
