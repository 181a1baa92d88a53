using pexaDTO;

namespace Pexa.Servers;

/// <summary>The avatars, frames, backgrounds, toy skins, taunts and emoji that a player owns.</summary>
static class Wardrobe
{
    public const int NoTaunt = -1;

    public sealed record Item(CustomizationType Kind, int Id, bool IsDefault);

    public static Item[] Catalogue(MetaCall call) => call.Rules.Call<Item[]>("allItems");

    public static bool Owns(Player player, CustomizationType kind, int id) =>
        player.PlayerCustomization.AllCustomizations.Any(owned => owned.Type == (int)kind && owned.Ids.Contains(id));

    public static void Add(Player player, CustomizationType kind, int id)
    {
        if (!Owns(player, kind, id))
            player
                .PlayerCustomization.AllCustomizations.FindOrAdd(
                    owned => owned.Type == (int)kind,
                    () => new Customization { Type = (int)kind }
                )
                .Ids.Add(id);
    }

    /// <summary>Checks that the player owns the item, and counts it as a change of look.</summary>
    /// <param name="refusal">The error that the client gets if the player doesn't own the item.</param>
    /// <returns>The item's id.</returns>
    public static int PutOn(MetaCall call, CustomizationType kind, int id, RequestErrorCode refusal)
    {
        MetaError.Unless(Owns(call.Player, kind, id), refusal);
        call.Count(Counters.Looks);
        return id;
    }

    public static void CheckWheelPosition(MetaCall call, int position) =>
        MetaError.Unless(
            position >= 0 && position < call.Rules.Call<int>("wheelSize"),
            RequestErrorCode.WheelPositionOutOfRange
        );
}
