namespace Pexa.Meta.State;

/// <summary>Reads and changes the shards of heroes whom the player doesn't own yet. Counts replace the old value
/// instead of being added to it.</summary>
public static class PlayerHeroShardsHelper
{
    public static HeroShard? GetHeroShardByID(this Player state, int id) =>
        state.HeroShardsList.Find(shard => shard.HeroId == id);

    public static bool UpdateHeroShard(this Player player, pexaDTO.HeroShard heroShardDTO) =>
        Fill(player.GetHeroShardByID(heroShardDTO.HeroId), heroShardDTO);

    public static bool AddHeroShard(this Player player, pexaDTO.HeroShard heroShardDTO) =>
        Fill(player.HeroShardsList.Find(EmptyHelper.IsEmpty), heroShardDTO);

    public static void AddOrUpdateHeroShard(this Player player, pexaDTO.HeroShard heroShardDTO)
    {
        if (!player.UpdateHeroShard(heroShardDTO))
            player.AddHeroShard(heroShardDTO);
    }

    public static void RemoveHeroShardById(this Player state, int id)
    {
        foreach (var shard in state.HeroShardsList.Where(shard => shard.HeroId == id))
        {
            shard.HeroId = PlayerStateConstants.EMPTY_ID;
            shard.Count = 0;
        }
    }

    static bool Fill(HeroShard? slot, pexaDTO.HeroShard shard)
    {
        if (slot != null)
            PlayerConverter.FillHeroShard(slot.Value, shard);
        return slot != null;
    }
}
