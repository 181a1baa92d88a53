/*
 * Tests the cards that show heroes, rewards and wheel items, from their models to the controls
 * built for them. A test grants things or runs commands through the session, and the card's
 * observables, recorded beforehand, must follow. The last tests walk through the whole stock of
 * rewards and emoji to find missing pictures and animations that don't move. The session and its
 * menus are made anew for each test and released by Dispose.
 */
using Engine.Injection;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.State;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.Tests;

public sealed class CardTests : IDisposable
{
    const int Gulp = 2,
        Aria = 7,
        Token = 3;

    readonly Session _session = new();
    readonly Container _menus;

    public CardTests()
    {
        // The menus are open before the first grant, so they learn of these shards as a change and
        // not as their starting state.
        _menus = _session.OpenMenus();
        _session.Grant(new() { Shards = { ShardsOf(Gulp, 10) } });
    }

    IRewardCardModelFactory Rewards => _menus.Get<IRewardCardModelFactory>();

    public void Dispose() => _session.Dispose();

    [Fact]
    public void A_hero_card_follows_its_hero_from_the_first_level_into_prestige()
    {
        var card = _menus.Get<ICustomizationHeroCardModelsFactory>().Create(Gulp);
        // Recorded keeps collecting after this line, so [^1] further down is the newest value at
        // that moment.
        var hints = card.ProgressState.Recorded();
        var bars = card.ProgressBar.Recorded();
        var levels = card.LevelLabel.Recorded();

        _session.Grant(new() { Cards = { CardsOf(Gulp, 7) } });
        Assert.Equal((HeroCardProgressState.Common, "7 / 10"), (hints[^1], TextOf(bars[^1])));

        // Brings the cards to 7 + 33 = 40. The first upgrade takes 10 and leaves the "30 / 30"
        // seen below; the second takes the other 30.
        _session.Grant(new() { Cards = { CardsOf(Gulp, 33) }, Currencies = { Money(SessionEconomy.Gold, 500) } });
        Assert.Equal(HeroCardProgressState.CommonReadyToUpgrade, hints[^1]);

        LevelUp(card.HeroUnit);
        Assert.Equal(("2", "30 / 30"), (levels[^1].Label.LabelValue, TextOf(bars[^1])));

        LevelUp(card.HeroUnit);
        Assert.Equal((HeroCardProgressState.CommonMaxLevel, "1 / 1"), (hints[^1], TextOf(bars[^1])));

        // At the highest common level cards no longer matter; two tokens are what turns the hint
        // to prestige.
        _session.Grant(new() { Currencies = { Money(Token, 2) } });
        // Subscribes a second time and drops the result. The assertions below still read the first
        // recordings, which must go on following the card.
        card.ProgressBar.Recorded();
        Assert.Equal(HeroCardProgressState.UpgradeCommonToPrestige, hints[^1]);

        // DynamicHeroModel is called only now, so the command gets the hero as it stands after
        // both upgrades.
        _session.Run(new PrestigeCommand.LevelUpHeroPrestige(card.HeroUnit.DynamicHeroModel!()));
        Assert.Equal(HeroCardProgressState.Prestige, hints[^1]);
        Assert.Equal(("1", false), (levels[^1].Label.LabelValue, levels[^1].IsCommon));
        // A prestige hero has no bar at all, which is published as null and not as an empty bar.
        Assert.Null(bars[^1]);
    }

    [Fact]
    public void The_selected_hero_has_the_ring()
    {
        var card = _menus.Get<ICustomizationHeroCardModelsFactory>().Create(Gulp);
        var view = (Presenters.Cards.HeroCardControl)
            _menus.Get<IPoolableControlsFactory>().Create(card, _menus.Get<Presenters.ModuleContainers>().Object);
        Assert.False(view.Highlight.Active);

        card.SetSelected(true);
        Assert.True(view.Highlight.Active);
    }

    [Fact]
    public void A_locked_hero_counts_shards_until_all_are_there()
    {
        var card = _menus.Get<ICustomizationHeroCardModelsFactory>().Create(Aria);
        var states = card.State.Recorded();
        var bars = card.ProgressBar.Recorded();

        _session.Grant(new() { Shards = { ShardsOf(Aria, 12) } });
        Assert.Equal("12 / 30", card.ShardsLabelModel?.LabelValue);
        // While the hero is locked the bar publishes nothing, not even null; progress is told by
        // the shards label alone.
        Assert.Empty(bars);

        // 12 + 18 reaches the 30 that are needed. The list of states below also proves that the
        // first grant didn't publish Locked again.
        _session.Grant(new() { Shards = { ShardsOf(Aria, 18) } });
        Assert.Equal([HeroCardState.Locked, HeroCardState.Unlocked], states);
        Assert.Null(card.ShardsLabelModel);
        Assert.NotNull(bars[^1]);
    }

    [Fact]
    public void Cards_in_a_reward_window_are_owned_already_and_those_on_offer_are_not()
    {
        _session.Grant(new() { Cards = { CardsOf(Gulp, 5) } });
        // Hidden matters only for the roadmap card below; the other two factory methods show the
        // reward regardless.
        var reward = new RewardData(CardsOf(Gulp, 3), isHidden: true);

        var given = (RewardHeroCardPresentationModel)Rewards.CreateRewardWindowReward(reward);
        var offered = (RewardHeroCardPresentationModel)
            Rewards.CreateHeroCardInsideOfferReward(reward, CardSizeType.Default);
        var onTrack = (HiddenCardPresentationModel)Rewards.CreateRoadmapReward(reward, false, CardSizeType.Square);

        // The window shows a reward that is already counted among the 5 owned cards, so its bar
        // starts at 5 - 3 = 2. An offer isn't owned yet: its bar stays at 5 and the 3 appear as an
        // extra.
        Assert.Equal(("2 / 10", null), (TextOf(given.AlwaysWhiteBar), given.AdditionalReward?.LabelValue));
        Assert.Equal(("5 / 10", "+3"), (TextOf(offered.AlwaysWhiteBar), offered.AdditionalReward?.LabelValue));
        // Square was asked for, but a hidden card comes in the default size and doesn't give its
        // count away.
        Assert.Equal((CardSizeType.Default, null), (onTrack.SizeType, onTrack.CountLabel));
        Assert.Throws<ArgumentOutOfRangeException>(() =>
            Rewards.CreateRewardWindowReward(new(5, RewardDataType.TokenPoints))
        );
    }

    [Fact]
    public void An_item_is_unlocked_once_it_is_owned_and_loses_its_badge_when_it_is_selected()
    {
        const int smitten = 8;
        var card = _menus
            .Get<IWheelCustomizationCardFactory>()
            .Create(smitten, CustomizationWheelType.Emoji, default, default);
        var badges = card.Notification.Recorded();
        Assert.Equal(["Locked"], card.State.Recorded());

        // RewardData turns the kind and the id into the message that a grant needs.
        _session.Grant(
            new() { Customizations = { new RewardData((int)CustomizationType.Emoji, smitten).ProfileCustomization } }
        );
        // Deselecting mustn't clear the badge; only the selection further down counts as having
        // seen the item.
        card.SetSelected(false);
        // Recording anew yields just the present state, so a single "Unlocked" is expected and not
        // the history.
        Assert.Equal(["Unlocked"], card.State.Recorded());
        Assert.NotEqual(BadgeNotificationIconType.Inactive, badges[^1].NotificationType);

        card.SetSelected(true);
        Assert.Equal(BadgeNotificationIconType.Inactive, badges[^1].NotificationType);
    }

    [Fact]
    public void All_that_can_be_collected_has_a_card_with_a_picture()
    {
        // Catches trouble that is logged and not thrown while the controls are built; the list is
        // checked after the loop.
        using var errors = new LoggedErrors();
        var views = _menus.Get<IPoolableControlsFactory>();
        var canvas = _menus.Get<Presenters.ModuleContainers>().Object;

        foreach (var reward in AllRewards())
        {
            var card = Rewards.CreateReward(reward, CardSizeType.Customization, hideCount: true, showHidden: false);
            // The last arm casts, so a card of a kind not named here fails the test unless it is a
            // resource card.
            var picture = card switch
            {
                IBaseHeroCardPresentationModel hero => hero.HeroIcon,
                ICustomizationCardPresentationModel item => item.Image,
                CustomizationRewardModel { Model: IProfileCustomizationElementModel tile } => tile.ImagePath,
                _ => ((IResourceCardModel)card).ImagePath,
            };
            Assert.True(_session.UI.Sprites.Exists(picture!), $"There is no sprite '{picture}'.");
            // Customization rewards are left out of the indicator check; their picture was checked
            // above.
            if (reward.Type != RewardDataType.Customization)
                Assert.True(
                    _session.UI.Sprites.Exists(
                        RewardIndicatorModel.CreateFromRewardData(reward, _session.Mediator)!.Icon
                    )
                );
            views.Create(card, canvas).Release();
        }

        Assert.Empty(errors.Lines);
    }

    [Fact]
    public void Every_emoji_moves()
    {
        foreach (var id in _session.Ask(new CustomizationQuery.GetAllEmoji()))
        {
            var path = _session.Ask(new CustomizationQuery.GetEmojiById(id)).Animation!;
            var frames = _session.UI.Sprites.Frames(path).Sprites;
            // Counts different pictures, not frames, so an animation that repeats one image fails.
            // At least four are needed.
            Assert.True(frames.Select(Fingerprint).Distinct().Count() > 3, $"{path} stands still.");
        }

        static int Fingerprint(Engine.Rendering.Sprite frame)
        {
            // HashCode is seeded per process, so these values can be compared within a run but not
            // stored.
            var hash = new HashCode();
            for (var y = 0; y < frame.Size.Y; y++)
            {
                // Index of the row's first pixel within the whole texture, at four bytes per
                // pixel. In a texture 64 wide, row 1 of a frame at (8, 2) starts at pixel (2 + 1)
                // * 64 + 8 = 200, which is byte 800.
                var first = ((int)frame.Position.Y + y) * frame.Texture.Width + (int)frame.Position.X;
                hash.AddBytes(frame.Texture.Pixels.AsSpan(first * 4, (int)frame.Size.X * 4));
            }
            return hash.ToHashCode();
        }
    }

    static pexaDTO.HeroCard CardsOf(int hero, int count) => new() { HeroId = hero, Count = count };

    static pexaDTO.HeroShard ShardsOf(int hero, int count) => new() { HeroId = hero, Count = count };

    static pexaDTO.Currency Money(int type, int amount) => new() { Type = type, Amount = amount };

    /// <summary>
    /// Relies on the label publishing its text on subscription; otherwise there is no first entry.
    /// A missing bar gives null.
    /// </summary>
    static string? TextOf(IProgressBarWithLabelPresentationModel? bar) => bar?.Label.Recorded()[0].FixedValue.Text;

    /// <summary>
    /// The reward is asked for before the command runs, so it belongs to the level the hero is
    /// about to leave.
    /// </summary>
    void LevelUp(IReadOnlyHeroUnitModel hero) =>
        _session.Run(new HeroCommand.LevelUpHero(hero, _session.Ask(new HeroQuery.GetHeroLevelUpReward(hero))));

    /// <summary>
    /// Builds the list from the game's own queries, so new heroes, currencies and items are covered
    /// without a change here. The two kinds of points are added by hand.
    /// </summary>
    IEnumerable<RewardData> AllRewards()
    {
        var heroes = _session.Ask(new HeroQuery.AllHeroes()).Keys;
        CustomizationType[] profileKinds = [CustomizationType.Avatar, CustomizationType.Frame, CustomizationType.Bg];
        return
        [
            .. heroes.Select(hero => new RewardData(CardsOf(hero, 1), false)),
            .. heroes.Select(hero => new RewardData(ShardsOf(hero, 1), false)),
            .. _session.Ask(new CurrencyQuery.GetAllCurrencyTypes()).Select(type => new RewardData(Money(type, 1))),
            new RewardData(1, RewardDataType.StylePoints),
            new RewardData(1, RewardDataType.FandraPassPoints),
            .. Items(CustomizationType.Emoji, _session.Ask(new CustomizationQuery.GetAllEmoji())),
            .. Items(CustomizationType.Taunt, _session.Ask(new CustomizationQuery.GetAllTaunts())),
            .. Items(
                CustomizationType.PickupSkin,
                _session.Ask(new CustomizationQuery.GetAllPickupSkins()).Values.SelectMany(ids => ids)
            ),
            .. profileKinds.SelectMany(kind => Items(kind, _session.Ask(new ProfileQuery.GetAllProfileItems(kind)))),
        ];

        // Here the kind comes first and the id second, while the rewards for points take the
        // amount first and the type second.
        static IEnumerable<RewardData> Items(CustomizationType kind, IEnumerable<int> ids) =>
            ids.Select(id => new RewardData((int)kind, id));
    }
}
