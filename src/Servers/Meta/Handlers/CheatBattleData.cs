/*
 * Overwrites the player's battle data with the requested data, and answers with it.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatBattleData : StateHandler<CheatBattleDataRequest>
{
    protected override IMessage Handle(MetaCall call, CheatBattleDataRequest request) =>
        call.Player.BattleData = request.BattleData;
}
