using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.Operations;

public static partial class AccountCommand
{
    /// <summary>Gives loot to the player. All rewards go through this command. The server adds loot in the same steps,
    /// so both have to be changed together.</summary>
    /// <param name="PlayerState">A clone of the player's state. It is changed, and the caller publishes it.</param>
    /// <param name="LootStorageType">Whether the loot is also queued for the reward screens.</param>
    public sealed record GiveLoot(
        Player PlayerState,
        pexaDTO.Loot Loot,
        LootStorageType LootStorageType,
        AssetsChangeReason AssetsChangeReason
    ) : ICommand;
}

public sealed class GiveLootCommandHandler(IMediator mediator, IHeroUnitsCollection units, ILootStorage lootStorage)
    : CommandHandler<AccountCommand.GiveLoot, Unit>
{
    public override Unit Handle(AccountCommand.GiveLoot request)
    {
        var (player, loot, storage, reason) = request;
        if (!Enum.IsDefined(storage))
            throw new ArgumentOutOfRangeException(nameof(request), storage, "There is no such storage of loot.");

        Log.Info($"[Loot] Reason: {reason}. Before conversion: \n {loot}");
        var converted = mediator.Dispatch(new AccountQuery.GetConversionLoot(loot, player, reason)).Loot;
        Log.Info($"[Loot] Reason: {reason}. Converted: \n {converted}");

        if (storage == LootStorageType.Queue)
            lootStorage.Add(converted, player, reason);
        AddToPlayer(player, converted);
        return Unit.Default;
    }

    void AddToPlayer(Player player, pexaDTO.Loot loot)
    {
        player.PlayerProgress.StylePoints += loot.GetPoints(RoadmapType.RM_STYLE);
        player.PlayerProgress.PrestigeTokenPoints += loot.PrestigeTokenPoints;
        player.AddCurrency(loot.Currencies);
        GiveFandraPassPoints(player.FandraPassSeason, loot.GetPoints(RoadmapType.RM_FANDRA_PASS));
        GiveStoryPoints(player.PlayerProgress.Story, loot.GetPoints(RoadmapType.RM_STORY));

        // Shards are given first, because the hero whom they unlock can then receive the cards.
        foreach (var shards in loot.Shards.Where(shards => IsKnownHero(shards.HeroId)))
            GiveShards(player, shards);
        foreach (var cards in loot.Cards.Where(cards => IsKnownHero(cards.HeroId)))
            GiveCards(player, cards);
        foreach (var items in loot.Customizations)
            GiveCustomizations(player.PlayerCustomization, items);
    }

    void GiveFandraPassPoints(FandraPassPlayerSeason season, int points)
    {
        if (points == 0)
            return;
        season.Points += points;
        var costs = mediator.Dispatch(new FandraPassQuery.GetFandraPassLevelUpCost());
        var maxLevel = mediator.Dispatch(new FandraPassQuery.GetFandraPassMaxLevel());
        while (season.Level < maxLevel && costs.TryGetValue(season.Level + 1, out var cost) && season.Points >= cost)
            season.Level++;
    }

    void GiveStoryPoints(RoadmapEntry story, int points)
    {
        if (points == 0)
            return;
        story.Points += points;
        story.Level = mediator.Dispatch(new StoryQuery.GetCurrentStoryChapter(story.Points));
    }

    void GiveShards(Player player, pexaDTO.HeroShard shards)
    {
        var id = shards.HeroId;
        if (player.GetHeroById(id) != null)
        {
            Log.Error("Can't add shards. Hero already unlocked");
            return;
        }
        var total = (player.GetHeroShardByID(id)?.Count ?? 0) + shards.Count;
        if (total < mediator.Dispatch(new HeroQuery.GetHeroShardsToUnlock(id)))
            player.AddOrUpdateHeroShard(new() { HeroId = id, Count = total });
        else
            player.AddHero(NewHero(id));
    }

    /// <summary>Creates a hero whom the player receives. The hero only counts as unlocked once the clone is published,
    /// so nothing has to be undone if the command fails later.</summary>
    pexaDTO.Hero NewHero(int id)
    {
        var style = mediator.Dispatch(new HeroQuery.GetHeroCustomizationSettings(id));
        return new pexaDTO.Hero
        {
            Id = id,
            Level = units.CollectionMap[id].StaticHeroModel.StartLevel,
            Customization = new()
            {
                SkinId = style.SkinGradeId,
                HairColor = style.HairColor,
                SkinColor = style.SkinColor,
                ShaderId = style.ShaderId,
            },
        };
    }

    static void GiveCards(Player player, pexaDTO.HeroCard cards)
    {
        if (player.TryGetHeroById(cards.HeroId, out var hero))
            hero.Cards += cards.Count;
        else
            Log.Error($"Can't add cards to locked hero {cards.HeroId}");
    }

    static void GiveCustomizations(PlayerCustomization owned, pexaDTO.Customization items)
    {
        foreach (var id in items.Ids.Where(id => !owned.IsCustomizationUnlocked(id, items.Type)))
            owned.AddCustomization(id, items.Type);
    }

    bool IsKnownHero(int id)
    {
        var isKnown = units.CollectionMap.ContainsKey(id);
        if (!isKnown)
            Log.Error($"Hero with id {id} not found");
        return isKnown;
    }
}
