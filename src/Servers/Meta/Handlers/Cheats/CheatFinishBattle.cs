using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Books a match with a chosen outcome. A loss in the first round counts as an early exit, a later one as a
/// lost final.</summary>
sealed class CheatFinishBattle : CheatHandler<pexaDTO.CheatFinishBattle>
{
    protected override IMessage? Handle(MetaCall call, pexaDTO.CheatFinishBattle request)
    {
        var outcome = request.Status switch
        {
            PlayerBattleStatus.Won => MatchOutcome.Won,
            PlayerBattleStatus.Lost => request.Round > 1 ? MatchOutcome.Final : MatchOutcome.Out,
            _ => MatchOutcome.Left,
        };
        var hero = Heroes.Owned(call.Player, request.HeroId);
        MatchResults.Book(call, new MatchRecord(request.Queue, level: "", hero.Id), outcome, request.Round);
        return null;
    }
}
