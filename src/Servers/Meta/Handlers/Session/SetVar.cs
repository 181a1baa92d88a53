/*
 * Stores one short variable for the player. Both lengths are checked before the write, so a
 * refused request changes nothing.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class SetVar : MetaHandler<pexaDTO.SetVar>
{
    const int MaxKeyLength = 4;
    const int MaxValueLength = 16;

    protected override IMessage? Handle(MetaCall call, pexaDTO.SetVar request)
    {
        MetaError.Unless(request.Key.Length is > 0 and <= MaxKeyLength, RequestErrorCode.InvalidVarKeyLen);
        // Unlike the key, the value may be empty.
        MetaError.Unless(request.Val.Length <= MaxValueLength, RequestErrorCode.InvalidVarValLen);
        call.Player.Vars[request.Key] = request.Val;
        return null;
    }
}
