/*
 * Checks rules of the client's models that need no server: the periods of a schedule, the cards
 * shown for a loot, the state of a team, labels with inserted text and the player's
 * customizations. The tests build their input by hand or from JSON, call one model and compare its
 * answer; they share no state.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Common;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Models.Shop;
using Pexa.Meta.Models.Team;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public class ModelTests
{
    /// <summary>
    /// Times are milliseconds from the origin and a period lasts 10. At 9 the first period still
    /// runs, at 10 the second begins and one period has ended. A time before the origin counts
    /// backwards: -1 lies in the period from -10 to 0, and the number of ended periods is -1.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(9, 0)]
    [InlineData(10, 10)]
    [InlineData(-1, -10)]
    [InlineData(-11, -10)]
    [InlineData(-12, -20)]
    public void A_schedule_finds_the_period_of_a_time(long sinceOrigin, long start)
    {
        const long origin = 1_704_067_200_000;
        // The text has an offset of three hours and names the same instant as the origin, midnight
        // UTC, so the offset has to be taken into account.
        var schedule = new Schedule("2024-01-01T03:00:00+03:00", 10);

        Assert.Equal(origin + start, schedule.CalcCurrentPeriodStart(origin + sinceOrigin));
        Assert.Equal(origin + start + 10, schedule.CalcNextPeriodStart(origin + sinceOrigin));
        Assert.Equal(start / 10, schedule.CalcPeriodEndedBetween(origin, origin + sinceOrigin));
    }

    [Fact]
    public void A_schedule_without_a_period_never_renews()
    {
        // With a length of zero there is nothing to divide by. Any two times count as the same
        // period, and the next start lies beyond even very distant dates.
        var schedule = new Schedule(0, 0);

        Assert.True(schedule.IsSamePeriod(-5, 1L << 45));
        Assert.True(schedule.CalcNextPeriodStart(1L << 45) > 1L << 45);
    }

    [Fact]
    public void A_loot_is_shown_as_one_card_for_each_thing_that_has_a_picture()
    {
        var loot = pexaDTO.Loot.Parser.ParseJson(
            """
            { "currencies": [{ "type": 1, "amount": 100 }, { "type": 2 }], "shards": [{ "heroId": 2, "count": 5 }],
              "cards": [{ "heroId": 1, "count": 3 }], "prestigeTokenPoints": 7, "heroesToUpgrade": [{ "heroId": 1, "level": 2 }],
              "points": [{ "type": 0, "amount": 4 }, { "type": 1, "amount": 1 }, { "type": 2, "amount": 6 }],
              "customizations": [{ "type": 3, "ids": [10, 11] }], "adObject": 6 }
            """
        );

        // The cards come in the factory's order, not that of the JSON: hero cards precede shards.
        // Currency 2 has no amount and gets no card, nor do the hero upgrade and the points of
        // type 1. The two customization ids make two cards, whose amount is 0 like that of the
        // advertisement.
        Assert.Equal(
            "Currency 100, HeroCard 3, HeroShard 5, TokenPoints 7, FandraPassPoints 6, StylePoints 4, Customization 0, Customization 0, Advertisement 0",
            string.Join(", ", new RewardDataFactory().Create(loot).Select(reward => $"{reward.Type} {reward.Amount()}"))
        );
    }

    [Fact]
    public void A_team_starts_with_the_player_and_is_ready_with_its_last_member()
    {
        var player = PlayerConverter.Convert(new pexaDTO.Player { PlayerId = 3 });
        var team = new pexaDTO.BattleTeam { MaxSize = 4, Owner = 3 };
        // A team without members is not ready, although no member is unready.
        Assert.False(team.IsAllReady());

        team.Members.Add(
            Enumerable.Range(1, 4).Select(id => new pexaDTO.BattleTeamMember { Id = id, Ready = id != 3 })
        );
        // The local player moves to the front and the others keep their order, so 1, 2, 3, 4
        // becomes 3, 1, 2, 4.
        Assert.Equal([3, 1, 2, 4], team.OrderTeamByLocalPlayer(player).Select(member => member.Id));
        Assert.Equal(
            (true, true, false, false),
            (
                team.IsTeamFull(),
                team.IsLocalPlayerOwner(player),
                team.IsLocalPlayerReadyState(player),
                team.IsAllReady()
            )
        );
        // An id outside the team throws, so callers must ask for members only.
        Assert.Throws<NullReferenceException>(() => team.GetTeamPlayerById(9));
    }

    [Fact]
    public void A_label_is_followed_by_what_is_put_into_it()
    {
        var label = new LabelWithPlaceholderModel(
            "Win ",
            IsAlias: true,
            [new("3", TextInsertionType.Counter), new("x", TextInsertionType.Text)]
        );
        // The insertions are appended in their order with no separator, so the space comes from
        // the label itself.
        Assert.Equal("Win 3x", label.GetValueIncludePlaceholders());
    }

    [Fact]
    public void The_rules_see_all_items_of_a_kind_that_has_run_over_its_entry()
    {
        var player = PlayerConverter.Convert(new pexaDTO.Player());
        var ids = Enumerable.Range(1, 170).ToList();
        ids.ForEach(id => player.PlayerCustomization.AddCustomization(id, type: 5));

        // The list is indexed by the customization type. Entries of -1 are not items and are left
        // out before the 170 ids are compared.
        Assert.Equal(ids, player.GetProfileCustomizationJs()[5].Where(id => id != -1));
    }
}
