/*
 * Tests how badge counts are combined, and how they rise and fall as things are unlocked and seen.
 * The session tests change PlayerState and read the notifiers of the opened menus, which have to
 * follow without being asked to refresh. What was seen must outlast a restart, but not the change
 * to a new season.
 */
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using static Pexa.Meta.PresentationModels.BadgeNotificationIconType;

namespace Pexa.Meta.Tests;

public sealed class BadgeTests
{
    [Fact]
    public void The_first_source_that_counts_gives_the_kind_and_only_that_kind_adds_up()
    {
        // The empty Count source is skipped, so 3 Default sets the kind. The 4 of kind Count is
        // then left out and 2 Default is added, which gives 5.
        Assert.Equal(
            new(5, Default),
            NotificationHelper.GetNotificationModel([new(0, Count), new(3, Default), new(4, Count), new(2, Default)])
        );
        Assert.Equal(BadgeNotificationModel.Inactive, NotificationHelper.GetNotificationModel([new(0, Default)]));
    }

    [Fact]
    public void New_items_count_up_the_tree_until_they_are_seen_and_stay_seen()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var profile = menus.Get<IProfileCustomizationNotificatorAggregator>().Model.Recorded();
        var avatars = menus.Get<IProfileAvatarNotificatorUnit>();
        var item = avatars.GetItemModel(11).Recorded();
        Assert.Equal(BadgeNotificationModel.Inactive, profile[^1]);

        GiveAvatars(session, 11, 12);
        Assert.Equal(new(2, Count), profile[^1]);
        avatars.NewCustomizationNotificator.Consume(11);
        Assert.Equal(new(1, Count), profile[^1]);
        // The item's own badge went up with the gift and down when 11 was consumed; the gift of 12
        // didn't touch it.
        Assert.Equal([0, 1, 0], item.Select(badge => badge.Count));

        // After the restart the same avatars are given again. Only 12 comes back as new, because
        // 11 was consumed before.
        session.Start();
        GiveAvatars(session, 11, 12);
        Assert.Equal([12], session.OpenMenus().Get<INewAvatarNotificator>().Collection);
    }

    [Fact]
    public void A_new_season_has_its_dot_and_its_rewards_unseen()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var rewards = menus.Get<IUnclaimedFandraPassRewardNotificator>();
        var season = menus.Get<INewFandraPassSeasonNotificator>();
        var state = session.Get<PlayerState>();
        session.Until(() => session.Player.FandraPassSeason.IsAvailable());
        state.Change(player => player.FandraPassSeason.Level = 3);
        // Taken before consuming, as this is the count that the next season has to bring back.
        var waiting = rewards.Count.Value;
        rewards.ConsumeAllActive();
        season.Consume(0);

        state.Change(player => player.FandraPassSeason.Id++);

        // Without this check the next comparison would also pass with zero on both sides.
        Assert.NotEqual(0, waiting);
        Assert.Equal(waiting, rewards.Count.Value);
        Assert.Equal(1, season.Count.Value);
    }

    /// <summary>
    /// The ids are added within one Change, so listeners needn't cope with a half-given set.
    /// </summary>
    static void GiveAvatars(Session session, params int[] ids) =>
        session
            .Get<PlayerState>()
            .Change(player =>
                Array.ForEach(
                    ids,
                    id => player.PlayerCustomization.AddCustomization(id, (int)pexaDTO.CustomizationType.Avatar)
                )
            );
}
