/*
 * Replaces the battle data, with empty data if the request has none. The promos are refreshed
 * afterwards, when the player already has the new data.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatBattleData : CheatHandler<CheatBattleDataRequest>
{
    protected override IMessage Handle(MetaCall call, CheatBattleDataRequest request)
    {
        call.Player.BattleData = request.BattleData ?? new BattleData();
        Promos.RefreshAndTell(call);
        return call.Player.BattleData;
    }
}
