/*
 * Unlocks each hero of the catalogue at the requested levels, and adds the items that aren't
 * defaults.
 */
using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

sealed class CheatAllContent : CheatHandler<CheatAllContentRequest>
{
    protected override IMessage Handle(MetaCall call, CheatAllContentRequest request)
    {
        foreach (var heroId in Heroes.Catalogue(call).Keys)
            Heroes.SetLevels(call, Heroes.Unlock(call, heroId), request.HeroLevel, request.PrestigeLevel);
        // Add skips items that the player owns, so a second run makes no duplicates.
        foreach (var item in Wardrobe.Catalogue(call).Where(item => !item.IsDefault))
            Wardrobe.Add(call.Player, item.Kind, item.Id);
        return call.Player;
    }
}
