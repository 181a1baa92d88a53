/*
 * Adds a fake member with a hero from the catalogue to the player's team.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatAddFakeTeammate : CheatHandler<CheatFakeTeammateRequest>
{
    protected override IMessage? Handle(MetaCall call, CheatFakeTeammateRequest request)
    {
        var info =
            Heroes.Catalogue(call).GetValueOrDefault(request.HeroId)
            ?? throw new MetaError(RequestErrorCode.InvalidHero);
        // SkinId is taken as a grade, from 0 to the grade at the hero's highest level. If that is
        // 3, 7 becomes 3.
        var grade = Math.Clamp(request.SkinId, 0, Heroes.GradeAt(call, request.HeroId, info.MaxLvl));
        call.Server.Teams.AddFakeMember(call.Player.PlayerId, request.HeroId, grade);
        return null;
    }
}
