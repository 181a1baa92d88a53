/*
 * Changes the player through cheat commands and checks that the server holds the result, and in
 * places the client too. Each test starts a session and opens the menus before its first command.
 * ServerPlayer is read for the server's side, while Player and the models from the container give
 * the client's. Effects that arrive later, such as a new teammate, are waited for with Until; the
 * others are checked as soon as the command returns.
 */
using Google.Protobuf.WellKnownTypes;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.State;
using static Pexa.Meta.Tests.SessionEconomy;

namespace Pexa.Meta.Tests;

public sealed class PlayerCheatTests
{
    [Fact]
    public void Wallet_progress_and_shop_change_on_both_sides()
    {
        using var session = new Session();
        session.OpenMenus();
        var rubies = session.Balance(Ruby);

        // This currency type is the one Balance(Ruby) reads, so the balance has to be 500 above
        // the earlier reading.
        session.Cheat("User/Add Currency", ("Currency Type", "currency_2_2"), ("Count", 500));
        session.Cheat("User/AddStylePoints", ("Style points", 7));
        session.Cheat("User/AddFandraPassProgress", ("Points", 9));
        session.Cheat("User/SetPaidFandraPass", ("Is Paid", true));
        session.Cheat("User/SetPrestigeBarCheat", ("Prestige bar value", 4));
        session.Cheat("User/Change battle rating", ("Battle rating", 12.5), ("Lose streak", 2), ("Number of games", 3));
        session.Cheat("User/UnlockCustomizationCheat", ("Customization Type", "Frame"), ("Id", 3));
        session.Cheat("User/Add Quest Type progress", ("Type", "DAILY_QUEST"), ("Progress", 1));
        var dailies = session.Player.QuestData.GetQuests(QuestType.DAILY_QUEST).ToList();
        Assert.All(dailies, daily => Assert.Equal(1, daily.Progress));
        var quest = dailies[0].Id;
        // The quest stands at 1 here. A result of 0 shows that the command sets the progress;
        // adding 0 would have left 1.
        session.Cheat("User/Add Quest progress", ("ID", quest), ("Progress", 0));
        Assert.Equal(0, session.ServerPlayer.QuestData.Quests.Single(one => one.Id == quest).Progress);
        session.Cheat("User/AddPromoOffer", ("ID", 9003), ("Lifetime in seconds", 600));
        // The player may have no order list yet, which counts as zero orders.
        var orders = session.ServerPlayer.PendingOrders?.Orders.Count ?? 0;
        session.Cheat("User/AddPendingOrder", ("Count", 2), ("Update state", false));
        Assert.Equal(orders + 2, session.ServerPlayer.PendingOrders!.Orders.Count);
        // Has to stay the last command that makes an order, and after the count check: its order
        // is looked up below as the last in the list.
        session.Cheat("User/LootWithAds", ("AdPlace", "AdBattleReward"), ("TokenPoints", 5));

        var after = session.ServerPlayer;
        Assert.Equal(rubies + 500, session.Balance(Ruby));
        Assert.Equal(7, after.PlayerProgress.StylePoints);
        Assert.Equal(4, after.PlayerProgress.PrestigeTokenPoints);
        Assert.Equal((9, true), (after.FandraPassSeason.Points, after.FandraPassSeason.Paid));
        Assert.Equal(
            (12.5, 2, 3),
            (after.BattleData.BattleRating, after.BattleData.LoseStreak, after.BattleData.NumberOfGames)
        );
        // The command takes the kind by name, the server keeps it by number: "Frame" is type 1.
        Assert.Contains(3, after.PlayerCustomization.AllCustomizations.Single(kind => kind.Type == 1).Ids);
        Assert.Contains(after.Shop.Promos.Offers, offer => offer.Id == 9003);
        // An order is stored as serialized bytes and has to be parsed before its ad place can be
        // compared.
        var lastOrder = pexaDTO.PexaOrder.Parser.ParseFrom(after.PendingOrders.Orders[^1].Delta);
        Assert.Equal(pexaDTO.AdPlace.AdBattleReward, lastOrder.Loot.AdObject);
        session.AssertAgrees();

        session.Skip(TimeSpan.FromMinutes(1));
        session.Cheat("User/Refresh shop");
        // The earlier reading still stands for the shop before the refresh.
        Assert.NotEqual(after.Shop.Offers, session.ServerPlayer.Shop.Offers);

        // No token was claimed today, so only the request shows.
        var sent = session.Get<INetworkConnectionRequestState>().StateChangeQuery;
        Assert.Null(session.TryCheat("User/RefreshPrestigeBar"));
        // A null answer says only that the command was accepted; the request type among the state
        // changes shows that it was issued.
        session.Until(() => sent.Contains(MSP.Request.CHEAT_REFRESH_PRESTIGE_BAR));
    }

    [Fact]
    public void All_means_the_locked_heroes_for_shards_and_the_unlocked_ones_for_cards()
    {
        using var session = new Session();
        session.OpenMenus();
        session.Get<IHeroUnitsCollection>().GetHeroesCollections(out var unlocked, out var locked);
        var cards = unlocked[0].Cards;

        session.Cheat("User/AddHeroShards", ("Hero name", "All"), ("Count", 1));
        session.Cheat("User/AddHeroCards", ("Hero name", "All"), ("Count", 3));
        // Both lists are sorted, as only the set of heroes matters. Equality also shows that no
        // unlocked hero got shards.
        Assert.Equal(
            locked.Select(hero => hero.HeroId).Order(),
            session.ServerPlayer.HeroShards.Select(shard => shard.HeroId).Order()
        );
        // The model fetched before the command is read again, so the cards have to reach that same
        // object.
        Assert.Equal(cards + 3, unlocked[0].Cards);

        var hero = locked[0];
        var name = hero.StaticHeroModel.NameAlias;
        // The name of a locked hero is not among the choices for cards, so the command answers
        // with the list of those it takes.
        Assert.StartsWith("Hero name takes one of All, ", session.TryCheat("User/AddHeroCards", ("Hero name", name)));

        // Unlocking comes first, as the hero named in the next two commands is still locked. Level
        // 2 comes from here and prestige 2 from the next command, while the other hero checked
        // keeps prestige 0.
        session.Cheat("User/UnlockAllContent", ("HeroesLevel", 2), ("PrestigeLevel", 0));
        session.Cheat("User/SetPrestigeLevel", ("Hero name", name), ("level", 2));
        session.Cheat("User/UpdateFormationCheat", ("Hero name", name));
        Assert.Equal((2, 2), (hero.Level, hero.Prestige));
        Assert.Equal(0, unlocked[0].Prestige);
        Assert.Equal(hero.HeroId, session.ServerPlayer.Formations.ActiveHeroId);
    }

    [Fact]
    public void A_team_gets_a_mate_and_the_profile_its_figures()
    {
        using var session = new Session();
        session.OpenMenus();
        // This is a holder, taken before there is a team; its Value is read afresh on each poll
        // below.
        var team = session.Get<ITeamModel>().Team;

        // Four different figures, so that two swapped fields would show.
        session.Cheat(
            "User/ChangeSocialProfileStatistics",
            ("Kills", 1),
            ("Knockouts", 2),
            ("Victories", 3),
            ("Matches", 4)
        );
        // The profile is asked of the server, so the figures compared are the ones it would send
        // to a client.
        var answer = session.Send(MSP.Request.GET_SOCIAL_PROFILE, new Int64Value { Value = session.Player.PlayerId });
        Assert.Equal(
            new()
            {
                Kills = 1,
                Knockouts = 2,
                Victories = 3,
                Matches = 4,
            },
            ((pexaDTO.SocialProfile)answer.extensible!).Statistic
        );

        // The team has to exist before a mate can be added to it.
        session.Run(new TeamCommand.CreateTeamCommand());
        session.Cheat("User/Add Teammate", ("Hero", 2));
        session.Until(() => team.Value.HasTeammates());
        session.Cheat("Team/SetTeamPlayerReady", ("Ready", true));
        session.Until(() => team.Value!.GetTeamPlayerById(session.Player.PlayerId).Ready);
    }
}
