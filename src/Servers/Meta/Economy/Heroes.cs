using pexaDTO;

namespace Pexa.Servers;

static class Heroes
{
    public sealed record Info(int StartLevel, int MaxLvl);

    sealed record Outfit(int Id);

    sealed record LevelUpStep(Price Price, int Cards);

    public static Dictionary<int, Info> Catalogue(MetaCall call) =>
        call.Rules.Call<Dictionary<int, Info>>("getHeroesMinInfo");

    public static Hero? Find(Player player, int heroId) => player.Heroes.FirstOrDefault(hero => hero.Id == heroId);

    public static Hero Owned(Player player, int heroId) =>
        Find(player, heroId) ?? throw new MetaError(RequestErrorCode.InvalidHero);

    /// <summary>Returns the best outfit that a hero may wear at this level.</summary>
    public static int GradeAt(MetaCall call, int heroId, int level) =>
        call.Rules.Call<Outfit>("getHeroSkinVariant", new { HeroId = heroId, Level = level }).Id;

    /// <summary>Adds shards, and unlocks the hero when there are enough.</summary>
    public static void AddShards(MetaCall call, HeroShard shards)
    {
        var heroId = shards.HeroId;
        var own = call.Player.HeroShards.FindOrAdd(
            own => own.HeroId == heroId,
            () => new HeroShard { HeroId = heroId }
        );
        own.Count += shards.Count;
        if (own.Count >= call.Rules.Call<int>("getHeroShardsToUnlock", heroId))
            Unlock(call, heroId);
    }

    /// <summary>Gives the player a hero. A hero that they own already stays unchanged.</summary>
    public static Hero Unlock(MetaCall call, int heroId)
    {
        var info = Catalogue(call).GetValueOrDefault(heroId) ?? throw new MetaError(RequestErrorCode.InvalidHero);
        call.Player.HeroShards.RemoveAll(shards => shards.HeroId == heroId);
        return call.Player.Heroes.FindOrAdd(
            hero => hero.Id == heroId,
            () =>
                new Hero
                {
                    Id = heroId,
                    Level = info.StartLevel,
                    Customization = new HeroCustomization { SkinId = GradeAt(call, heroId, info.StartLevel) },
                }
        );
    }

    /// <summary>Raises a hero's level, and puts on the next outfit.</summary>
    /// <param name="shownPrice">What the client was told that it costs; null if no client has asked.</param>
    public static void LevelUp(MetaCall call, Hero hero, IReadOnlyCollection<Currency>? shownPrice = null)
    {
        var from = new { HeroId = hero.Id, hero.Level };
        var step =
            call.Rules.Find<LevelUpStep>("getHeroLevelUpSettings", from)
            ?? throw new MetaError(RequestErrorCode.InvalidHero);
        MetaError.Unless(hero.Cards >= step.Cards, quibDTO.RequestErrorCode.NotEnoughCurrency);
        Wallet.Pay(call.Player, step.Price, shownPrice);
        Orders.AddLoot(call, call.Rules.Call<Loot>("getHeroLevelUpReward", from));
        hero.Cards -= step.Cards;
        hero.Level++;
        hero.Customization.SkinId = Math.Min(hero.Customization.SkinId + 1, GradeAt(call, hero.Id, hero.Level));
        if (call.Notes.PaidLevels.GetValueOrDefault(hero.Id) <= hero.Level)
            call.Notes.PaidLevels.Remove(hero.Id);
    }

    /// <summary>Gives the levels that were paid with an order, if the client has accepted the order but ended before it
    /// asked for the level-up.</summary>
    public static void GivePaidLevels(MetaCall call)
    {
        foreach (var (heroId, level) in call.Notes.PaidLevels.ToList())
        {
            call.Notes.PaidLevels.Remove(heroId);
            if (Find(call.Player, heroId) is not { } hero || hero.Level != level - 1)
                continue;
            try
            {
                LevelUp(call, hero);
            }
            catch (MetaError error)
            {
                Engine.Hosting.Log.Warning($"Hero {heroId} stays below level {level}: {error.Message}");
            }
        }
    }

    /// <summary>Sets a hero's level and prestige for a tester, as near to the wanted values as the rules allow. An
    /// outfit or shader that is too high for the new levels is replaced.</summary>
    public static void SetLevels(MetaCall call, Hero hero, int level, int prestige)
    {
        var info = Catalogue(call)[hero.Id];
        hero.Level = Math.Clamp(level, info.StartLevel, info.MaxLvl);
        hero.PrestigeLevel = Math.Clamp(prestige, 0, call.Rules.Call<int>("getPrestigeMaxLvl"));
        hero.Customization.SkinId = Math.Min(hero.Customization.SkinId, GradeAt(call, hero.Id, hero.Level));
        hero.Customization.ShaderId = Math.Min(hero.Customization.ShaderId, hero.PrestigeLevel);
    }
}
