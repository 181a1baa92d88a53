using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class ApplyHeroStyle : MetaHandler<ApplyHeroStyleRequest>
{
    sealed record Colors(int[] SkinColors, int[] HairColors);

    protected override IMessage? Handle(MetaCall call, ApplyHeroStyleRequest request)
    {
        var hero = Heroes.Find(call.Player, request.HeroId) ?? throw new MetaError(RequestErrorCode.InvalidSkin);
        var style = request.Customization ?? new HeroCustomization();
        var colors = call.Rules.Call<Colors>("getHeroColors", hero.Id);
        var hasGrade = style.SkinId >= 0 && style.SkinId <= Heroes.GradeAt(call, hero.Id, hero.Level);
        var hasShader = style.ShaderId >= 0 && style.ShaderId <= hero.PrestigeLevel;
        var hasColors = colors.SkinColors.Contains(style.SkinColor) && colors.HairColors.Contains(style.HairColor);
        MetaError.Unless(hasGrade && hasShader && hasColors, RequestErrorCode.InvalidSkin);

        // Every level-up brings the next outfit by itself, so only colours count as a change of look.
        if (style.SkinColor != hero.Customization.SkinColor || style.HairColor != hero.Customization.HairColor)
            call.Count(Counters.Looks);
        hero.Customization = style;
        return null;
    }
}
