/*
 * Checks how heroes are unlocked, levelled, given prestige and dressed, what happens to attempts
 * with things the player doesn't own, and which names are accepted. Most tests send commands
 * through a Session and read the result from live hero models, from the client's player or from
 * the server's copy. Changes to a player take effect for the models once PlayerState publishes
 * them, which the shard test shows by also changing an unpublished clone. The name test needs no
 * session and calls its checker directly.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Operations;
using Pexa.Meta.State;
using static Pexa.Meta.Operations.CustomizationCommand;
using static Pexa.Meta.PresentationModels.CurrencyConstants;

namespace Pexa.Meta.Tests;

public sealed class HeroAndLootTests
{
    const int Pip = 1;
    const int Gulp = 2;

    [Fact]
    public void Shards_unlock_a_hero_when_the_change_is_published_and_the_rest_become_cards()
    {
        using var session = new Session();
        var state = session.Get<PlayerState>();
        var gulp = session.Ask(new HeroQuery.GetHeroUnitById(Gulp));
        var unlocked = new List<int>();
        using var _ = session.Get<IHeroUnitsCollection>().OnHeroUnlocked.Subscribe(unlocked.Add);
        var loot = new pexaDTO.Loot
        {
            Shards =
            {
                new pexaDTO.HeroShard { HeroId = Gulp, Count = 7 },
            },
        };
        // Changes whichever player it is handed, so the same gift can go through state.Change or
        // to a clone.
        void Give(Player player) =>
            session.Ask(new AccountCommand.GiveLoot(player, loot, LootStorageType.Queue, AssetsChangeReason.FreeOffer));

        state.Change(Give);
        Assert.Equal(7, session.Ask(new HeroQuery.GetHeroShards(Gulp)));
        // With 7 shards more the clone holds 14, enough to unlock, but nobody publishes it, so the
        // hero must stay locked.
        Give(state.CloneStateForMutation());
        Assert.False(gulp.IsUnlocked.Value);
        state.Change(Give);

        Assert.Equal([Gulp], unlocked);
        // The published gifts add up to 14 shards: 10 unlock the hero at level 1 and the other 4
        // turn into cards.
        Assert.Equal((1, 4), (gulp.Level, gulp.Cards));
        Assert.Null(state.State.GetHeroShardByID(Gulp));
        Assert.Equal(loot.Shards, session.Get<ICurrentRewardInfoProvider>().GetCurrentRewardInfo()!.Loot.Shards);
    }

    [Fact]
    public void A_level_costs_cards_and_gold_and_dresses_the_hero_in_the_next_skin()
    {
        using var session = new Session();
        var pip = session.Ask(new HeroQuery.GetHeroUnitById(Pip));
        var gulp = session.Ask(new HeroQuery.GetHeroUnitById(Gulp));

        session.Run(new HeroCommand.LevelUpHero(pip, session.Ask(new HeroQuery.GetHeroLevelUpReward(pip))));

        // The model was fetched before the command and still shows the new values, so it follows
        // the state. Its cards are used up, and level 2 brings skin 1.
        Assert.Equal((2, 0, 1), (pip.Level, pip.Cards, pip.DynamicHeroModel!().Customization.SkinId));
        Assert.Equal(200, session.Balance(GOLD));
        Assert.Equal(20, session.Player.PlayerProgress.StylePoints);
        session.AssertSamePlayer();
        Assert.Equal("Hero with ID: 2 is locked!", session.Refusal(new HeroCommand.LevelUpHero(gulp, new())));
    }

    [Fact]
    public void Full_bars_give_tokens_up_to_the_days_limit_and_tokens_buy_prestige_with_its_shader()
    {
        using var session = new Session();
        session.Run(new CheatCommand.CheatUnlockAllContent(HeroesLevel: 3, PrestigeLevel: 0));
        // A token takes 100 points. Of 650, five tokens use 500 and 150 stay, enough for one more,
        // so the refusal below comes from the day's limit and not from an empty bar.
        session.Run(new CheatCommand.CheatSetPrestigeBar(650));
        var tokens = session.Balance(TOKENS);

        new HonestPlayer(session).ClaimTokens();
        Assert.Equal(150, session.Player.PlayerProgress.PrestigeTokenPoints);
        Assert.StartsWith("Maximum of tokens", session.Refusal(new PrestigeCommand.ClaimPrestigeTokenPoints()));
        session.Run(new PrestigeCommand.LevelUpHeroPrestige(session.Player.GetHeroById(Pip)!.Value));

        // Five tokens were claimed and the first prestige level cost two.
        Assert.Equal(tokens + 5 - 2, session.Balance(TOKENS));
        Assert.Equal(1, session.Player.GetHeroById(Pip)!.Value.Customization.ShaderId);
        Assert.Equal([1], session.Ask(new PrestigeQuery.GetHeroPrestigeShaderIds(Pip)).UnlockedIds);
        session.AssertSamePlayer();
    }

    [Fact]
    public void What_is_not_owned_cannot_be_worn()
    {
        using var session = new Session();
        // Created after the session, so the list holds the errors of the attempts below and none
        // from the start.
        using var errors = new LoggedErrors();
        var before = session.Player;

        session.Ask(new HeroCommand.ChooseHeroCommand(Gulp));
        session.Ask(new SetPoseCommand(3, PoseType.Win));
        session.Ask(new RemovePoseCommand(PoseType.Defeat));
        session.Ask(new SetCustomizeToWheelSlotCommand(5, 9, CustomizationWheelType.Emoji));
        session.Ask(new ChangePickupCustomizationCommand(session.Ask(new CustomizationQuery.GetPickupById(11))));
        session.Ask(new ProfileCommand.ApplyProfileCustomization(1, 1, Background: 2));

        // Compares the reference, not the content: a refused command must not even publish an
        // equal copy.
        Assert.Same(before.ByteBuffer, session.Player.ByteBuffer);
        // Six attempts leave five lines, because the refused profile change logs nothing.
        Assert.Equal(
            [
                "Hero 2 is not unlocked",
                "Taunt 3 is locked",
                "Defeat pose is already empty",
                "Customization Emoji, 9 is locked",
                "Pickup 11 is locked",
            ],
            errors.Lines
        );
    }

    [Fact]
    public void Poses_name_and_hero_reach_the_server()
    {
        using var session = new Session();
        // Ten shards unlock Gulp, without which choosing this hero would be refused.
        session.Run(new CheatCommand.AddHeroShards(session.Ask(new HeroQuery.AllHeroes())[Gulp], 10));

        session.Ask(new HeroCommand.ChooseHeroCommand(Gulp));
        session.Ask(new SetPoseCommand(0, PoseType.Win));
        session.Ask(new SetPoseCommand(0, PoseType.Defeat));
        session.Ask(new RemovePoseCommand(PoseType.Win));
        session.Ask(new AccountCommand.ChangeNameCommand("Noodle"));

        session.AssertSamePlayer();
        var stored = session.ServerPlayer;
        Assert.Equal((Gulp, "Noodle"), (stored.Formations.ActiveHeroId, stored.DisplayName));
        // -1 marks the emptied win slot, while 0 is a real pose id, so the two must not be
        // confused.
        Assert.Equal((-1, 0), (stored.PlayerCustomization.VictoryTaunt, stored.PlayerCustomization.DefeatTaunt));
    }

    [Theory]
    [InlineData("AB", true)]
    [InlineData("Ab", false)]
    [InlineData("b A", true)]
    [InlineData("1 2é", true)]
    [InlineData("?A", false)]
    public void The_first_letter_of_a_name_chooses_its_alphabet(string name, bool isAllowed)
    {
        // The first letter picks the first group that contains it, and the rest must fit that
        // group or be a space. "Ab" picks A to Z and fails on b, though the second group holds
        // both; "b A" picks the second and passes. A group may hold several ranges, as for "1 2é",
        // and "?" lies in none.
        var checker = new UsernameChecker(
            new(
                [
                    ['A', 'Z'],
                    ['A', 'z'],
                    ['0', '9', 'à', 'ÿ'],
                ],
                [' ']
            )
        );

        Assert.Equal(isAllowed, checker.IsSameUnicodeRange(name));
    }
}
