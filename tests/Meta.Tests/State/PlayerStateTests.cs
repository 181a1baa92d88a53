/*
 * Checks how the player's state is published and how the helpers read and edit the player's
 * record. xUnit makes a new instance of the class for each case, so no test sees the changes of
 * another. Some tests publish through Change and compare what observers have heard. The rest edit
 * a copy from CloneStateForMutation, or a record of their own, and read it back without
 * publishing. The lists in the record are slots that exist from the start, and an id of -1 marks a
 * hero slot as empty.
 */
using Kestro.Networking;
using Pexa.Meta.Models.Gacha;
using Pexa.Meta.State;
using Pexa.Meta.State.Helpers;
using Pexa.Meta.State.Utils;
using CustomizationType = pexaDTO.CustomizationType;
using Timestamp = Kestro.Networking.Proto.Timestamp;

namespace Pexa.Meta.Tests;

public sealed class PlayerStateTests
{
    /// <summary>
    /// Converted from a blank message, so the hero slots are all there but empty, and tests can
    /// write to Heroes(7) or Heroes(63) without adding anything first.
    /// </summary>
    readonly PlayerState _state = new(PlayerConverter.Convert(new pexaDTO.Player()));

    [Fact]
    public void An_observer_hears_only_of_changes_to_its_part()
    {
        var heard = new List<int?>();
        // Hero 1 doesn't exist yet, so subscribing yields null at once; hence the nullable list.
        _state.Observe(player => player.GetHeroById(1)).Subscribe(hero => heard.Add(hero?.Cards));
        // Kept to show that a later Change leaves a state already handed out as it was.
        var before = _state.State;

        _state.Change(player => player.PlayerId = 5);
        _state.Change(player => player.AddHero(new() { Id = 1, Cards = 3 }));
        _state.Change(player => player.AddHero(new() { Id = 2 }));
        // Hero 1 was added first and so took slot 0; its cards go from 3 to 4.
        _state.Change(player => player.Heroes(0).Cards++);

        // The changes to PlayerId and to hero 2 leave no entry, since what the observer selects
        // stayed the same.
        Assert.Equal([null, 3, 4], heard);
        Assert.Equal(0, before.PlayerId);
        // The state that is already current can't be published again.
        Assert.Throws<InvalidOperationException>(() => _state.PublishState(_state.State));
    }

    [Fact]
    public void Slots_report_being_taken_and_freed_but_not_replaced()
    {
        // Taken before anyone subscribes, so no "+2:20" is heard: slots that are full at the start
        // aren't reported.
        _state.Change(player => player.Heroes(2).Id = 20);
        var heard = new List<string>();
        _state
            .ObserveAdd((player, i) => player.Heroes(i), player => player.HeroesLength, EmptyHelper.IsEmpty)
            .Subscribe(slot => heard.Add($"+{slot.Index}:{slot.Item.Id}"));
        // Compares ids alone, with -1 for an empty slot, and reports the id that was there before.
        _state
            .ObserveRemove((player, i) => player.Heroes(i).Id, player => player.HeroesLength, empty: -1)
            .Subscribe(slot => heard.Add($"-{slot.Index}:{slot.Item}"));

        // Slots 7 and 3 are written in falling order but reported by rising index. Slot 2 goes
        // from 20 to 21, taken before and after, so neither observer hears of it.
        _state.Change(player =>
        {
            player.Heroes(7).Id = 70;
            player.Heroes(3).Id = 30;
            player.Heroes(2).Id = 21;
        });
        _state.Change(player => PlayerConverter.FillEmptyHero(player.Heroes(2)));

        Assert.Equal(["+3:30", "+7:70", "-2:21"], heard);
    }

    [Fact]
    public void A_walk_over_the_taken_slots_sees_what_is_published_on_the_way()
    {
        _state.Change(player => (player.Heroes(0).Id, player.Heroes(2).Id) = (10, 12));
        var heroes = new FlatBufferToEnumerable<Player, int>(
            _state,
            (player, i) => player.Heroes(i).Id,
            player => player.HeroesLength,
            id => id == -1
        );
        Assert.Equal([10, 12], heroes);

        // The walk stands on slot 0 while the change below is published under it.
        using var walk = heroes.GetEnumerator();
        walk.MoveNext();
        _state.Change(player => (player.Heroes(0).Id, player.Heroes(2).Id, player.Heroes(63).Id) = (20, -1, 73));

        // Current reads the newest state, so it gives 20, although the walk reached the slot when
        // it held 10.
        Assert.Equal(20, walk.Current);
        // Slot 2 has been emptied meanwhile and is passed over; the next taken slot is 63.
        Assert.Equal((true, 73), (walk.MoveNext(), walk.Current));
        // Once at the end, the walk stays there however often it is asked.
        Assert.Equal((false, false), (walk.MoveNext(), walk.MoveNext()));
        walk.Reset();
        Assert.Equal((true, 20), (walk.MoveNext(), walk.Current));
    }

    [Fact]
    public void When_an_observer_publishes_the_others_end_with_the_newest_state()
    {
        var last = -1L;
        // Has to subscribe before the observer below: it then publishes 2 while the delivery of 1
        // is still under way.
        _state
            .Observe(player => player.PlayerId)
            .Subscribe(id =>
            {
                if (id == 1)
                    _state.Change(player => player.PlayerId = 2);
            });
        _state.Observe(player => player.PlayerId).Subscribe(id => last = id);

        _state.Change(player => player.PlayerId = 1);

        // If the outer delivery of 1 reached the second observer after the inner one of 2, this
        // would be 1.
        Assert.Equal(2, last);
    }

    [Fact]
    public void An_observer_that_fails_is_logged_and_goes_on_until_the_end()
    {
        using var errors = new LoggedErrors();
        var hasEnded = false;
        // Throws for the value 0 on subscribing and again for 1, which makes the two logged lines.
        // The second throw shows that the first didn't end the subscription.
        _state
            .Observe(player => player.PlayerId)
            .Subscribe(id => throw new InvalidOperationException($"at {id}"), _ => { }, () => hasEnded = true);

        _state.Change(player => player.PlayerId = 1);
        _state.Dispose();

        Assert.Equal(2, errors.Lines.Count);
        Assert.True(hasEnded);
        Assert.Throws<ObjectDisposedException>(() => _state.Observe(player => player.PlayerId));
    }

    /// <summary>
    /// The two amounts below add up to 10: a price of 4 leaves 6, and 10 leaves nothing. A price of
    /// 15 isn't covered, yet spending it also empties the slot.
    /// </summary>
    [Theory]
    [InlineData(4, true, 6)]
    [InlineData(10, true, null)]
    [InlineData(15, false, null)]
    public void A_currency_that_is_all_spent_frees_its_slot(int price, bool isEnough, int? left)
    {
        var player = _state.CloneStateForMutation();
        // Both entries have type 3 and must be merged into one amount, or the first alone would
        // not cover 10.
        player.AddCurrency([
            new pexaDTO.Currency { Type = 3, Amount = 7 },
            new pexaDTO.Currency { Type = 3, Amount = 3 },
        ]);
        var cost = new pexaDTO.Currency { Type = 3, Amount = price };

        Assert.Equal(isEnough, player.IsEnoughCurrency(cost));
        player.SpendCurrency(cost);
        Assert.Equal(left, (int?)player.GetCurrency(3)?.Amount);
    }

    [Fact]
    public void Orders_are_stored_oldest_first_until_the_slots_are_full()
    {
        using var errors = new LoggedErrors();
        var player = _state.CloneStateForMutation();

        // Ids arrive as 13 down to 1 and are sorted before they are stored. So 1 to 12 fill the
        // slots, and 13 is dropped with the one logged error.
        player.AddNotRegularlyOrders(Enumerable.Range(1, 13).Reverse().Select(id => new quibDTO.Order { Id = id }));
        player.RemoveOrderById(1);
        // Removing order 1 has made room, so this one is stored after 12 and logs nothing.
        player.AddNotRegularlyOrder(new() { Id = 20 });

        Assert.Equal([.. Enumerable.Range(2, 11), 20], player.GetUnacceptedOrders().Select(order => (int)order.Id));
        Assert.Single(errors.Lines);
    }

    [Fact]
    public void A_full_kind_of_items_goes_on_in_a_second_entry()
    {
        var owned = _state.CloneStateForMutation().PlayerCustomization;

        // Id 0 is among them, so it has to count as an item and not as an empty place.
        foreach (var id in Enumerable.Range(0, 161))
            owned.AddCustomization(id, type: 5);

        Assert.Equal(Enumerable.Range(0, 161), owned.GetAllUnlockedByType(5));
    }

    /// <summary>
    /// The other id is in each case one that a different part of the profile shows, so a comparison
    /// with the wrong field would fail.
    /// </summary>
    [Theory]
    [InlineData(CustomizationType.Avatar, 1, 2)]
    [InlineData(CustomizationType.Frame, 2, 3)]
    [InlineData(CustomizationType.Bg, 3, 1)]
    public void An_item_differs_from_the_one_of_its_type_that_the_profile_shows(
        CustomizationType type,
        int shown,
        int other
    )
    {
        var profile = _state.CloneStateForMutation().PlayerCustomization;
        (profile.AvatarId, profile.FrameId, profile.BackgroundId) = (1, 2, 3);

        Assert.Equal((false, true), (profile.IsChanged(type, shown), profile.IsChanged(type, other)));
        // The profile shows no emoji, so there is nothing to differ from and the answer is false.
        Assert.False(profile.IsChanged(CustomizationType.Emoji, other));
    }

    [Fact]
    public void Shards_are_counted_in_totals_until_their_hero_comes()
    {
        var player = _state.CloneStateForMutation();

        player.AddOrUpdateHeroShard(new() { HeroId = 4, Count = 5 });
        // The count is a new total that replaces the old one: 8, not 13.
        player.AddOrUpdateHeroShard(new() { HeroId = 4, Count = 8 });
        Assert.Equal(8, player.GetHeroShardByID(4)?.Count);

        // The hero's arrival removes its shards; the second call updates the same hero, so one
        // entry with level 2 remains.
        player.AddOrUpdateHero(new() { Id = 4, Level = 1 });
        player.AddOrUpdateHero(new() { Id = 4, Level = 2 });
        Assert.Null(player.GetHeroShardByID(4));
        Assert.Equal([(4, 2)], player.HeroesList.Where(hero => !hero.IsEmpty()).Select(hero => (hero.Id, hero.Level)));
    }

    [Theory]
    [InlineData(CustomizationType.Bg, true, false)]
    [InlineData(CustomizationType.PickupSkin, false, true)]
    [InlineData(CustomizationType.Emoji, false, true)]
    [InlineData(null, false, false)]
    public void A_loot_is_judged_alike_as_a_message_and_as_a_record(CustomizationType? type, bool profile, bool match)
    {
        using var errors = new LoggedErrors();
        var sent = new pexaDTO.Loot
        {
            Shards =
            {
                new pexaDTO.HeroShard { HeroId = 3, Count = 2 },
            },
        };
        // In the null case the loot carries shards only.
        if (type is { } kind)
            sent.Customizations.Add(new pexaDTO.Customization { Type = (int)kind, Ids = { 7 } });
        var loot = Loot.CreateDefault();
        PlayerConverter.FillLoot(loot, sent);

        Assert.Equal((profile, match), (sent.IsHaveProfileCustomization(), sent.IsHaveCustomization()));
        Assert.Equal((profile, match), (loot.IsHaveProfileCustomization(), loot.IsHaveCustomization()));
        // Without a customization the record still returns one, whose first id is -1.
        Assert.Equal(type == null ? -1 : 7, loot.GetCustomization().Ids(0));
        // Only loot with a customization outside the profile gets through without a logged error;
        // the background and the missing one log a single line each.
        Assert.Equal(match ? 0 : 1, errors.Lines.Count);
        Assert.Equal(
            (3, -1, false),
            (loot.GetShards().HeroId, loot.GetHeroCard().HeroId, loot.ContainHeroIdForUpgrade())
        );
    }

    /// <summary>
    /// The clock stands at 1000. An end of 0 or -1 means no end, and an end of exactly 1000 isn't
    /// over yet. With a limit of 10, five more rolls after 8 would make 13 and are refused, while 5
    /// and 5 just fit. Ten rolls end the banner without any end time, and a limit of 0 never does.
    /// </summary>
    [Theory]
    [InlineData(0, 99, -1, false, false)]
    [InlineData(10, 8, 0, false, true)]
    [InlineData(10, 8, 999, true, true)]
    [InlineData(10, 5, 1000, false, false)]
    [InlineData(10, 10, -1, true, true)]
    public void A_banner_ends_with_its_time_or_its_rolls(int limit, int rolled, long end, bool isOver, bool isLimited)
    {
        const int banner = 2;
        var model = new GachaModel(limit, [], 0, 0, false);
        var fiveRolls = new GachaRollSettings(null, 5, null, false, 0);
        var heard = new List<int>();
        // Written to slot 1 under id 2, so the lookups below must go by id and not by index.
        _state.Change(player =>
            PlayerConverter.FillGachaBanner(
                player.GachaData.Banners(1),
                new()
                {
                    Id = banner,
                    RollCount = rolled,
                    ExpireTime = new() { Value = end },
                }
            )
        );

        Assert.Equal(isOver, _state.State.GachaData.IsGachaExpired(banner, new Clock(1000), model));
        // A banner that no slot holds counts as expired.
        Assert.True(_state.State.GachaData.IsGachaExpired(banner + 1, new Clock(1000), model));
        Assert.Equal(isLimited, _state.IsRollButtonLimited(fiveRolls, model, banner));

        _state.GetRollsCount(model, banner).Subscribe(heard.Add);
        _state.Change(player => player.GachaData.Banners(1).RollCount++);
        // Without a limit the count is never sent, not even on subscribing.
        Assert.Equal(limit == 0 ? [] : [rolled, rolled + 1], heard);
    }

    /// <summary>
    /// Stands still at the given milliseconds since the Unix epoch, so a case can be exactly on the
    /// border.
    /// </summary>
    sealed record Clock(long Now) : IServerTimeProvider
    {
        public Timestamp getCurrentServerTime(bool strict) => new() { Value = Now };

        public DateTime getCurrentServerDateTime() => DateTime.UnixEpoch.AddMilliseconds(Now);

        public long CurrentServerTimeMs() => Now;
    }
}
