/*
 * Stores one variable for the player, with a key of 1 to 4 characters and a value of at most 16,
 * which may be empty.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class SetVar : MetaHandler<pexaDTO.SetVar>
{
    protected override IMessage? Handle(MetaCall call, pexaDTO.SetVar request)
    {
        if (request.Key.Length is 0 or > 4)
            throw new MetaError(RequestErrorCode.InvalidVarKeyLen);
        if (request.Val.Length > 16)
            throw new MetaError(RequestErrorCode.InvalidVarValLen);
        call.Player.Vars[request.Key] = request.Val;
        return null;
    }
}
