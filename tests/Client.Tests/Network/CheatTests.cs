/*
 * Sends cheat requests from a client's world and reads their effect in the server's world, the
 * client's, or both. Most tests call Start, which sets up a match that allows cheats, keeps the
 * bots still and returns once the round is played. Send then creates a request and runs the match
 * for a while, so that the request can arrive and its result come back. Where a test needs a shot,
 * a blow or an empty dispenser, it writes that straight into the server's world.
 */
using System.Numerics;
using Engine.Character;
using Engine.Entities;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.GameFlow;
using Pexa.Common.Gameplay.Collectables;
using Pexa.Common.Items;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.RPC;
using Pexa.Common.RPC.Cheats;
using Pexa.Common.Score;
using Pexa.Common.Spawn.Components;
using Pexa.Generated;
using Pexa.Hosted;
using Pexa.Servers.Match;

namespace Pexa.Tests;

/// <summary>Sends each cheat from a real client to a real server.</summary>
public sealed class CheatTests : IDisposable
{
    static readonly ItemType Mallet = new(1),
        CorkGun = new(20);

    /// <summary>
    /// Each test fills this first, through Start or with a plan of its own, as the properties below
    /// all go through it.
    /// </summary>
    NetMatch _match = null!;

    World Server => _match.Server.World;
    World Client => _match.Client.World;
    /// <summary>
    /// An entity of the client's world, like MyHero, and so the right kind for a request.
    /// ServedHero and Heroes belong to the server's world, and the two kinds can't stand in for
    /// each other.
    /// </summary>
    Entity Me => _match.Client.Standings().Single(player => player.IsOwn).Player;
    Entity MyHero => NetMatch.HeroOf(Client, Me);
    uint MyId => Client.Get<Identity>(Me).ID;
    Entity ServedHero => NetMatch.HeroOf(Server, _match.PlayerWith(1));
    /// <summary>
    /// Looked up anew at each use, so that a check after a run sees the counts of that moment.
    /// </summary>
    PlayerStats Stats => Server.Get<PlayerStats>(_match.PlayerWith(1));
    Entity[] Heroes => [.. _match.Server.Standings().Select(player => NetMatch.HeroOf(Server, player.Player))];

    public void Dispose() => _match.Dispose();

    [Fact]
    public void A_server_that_is_not_for_testers_ignores_them()
    {
        _match = new NetMatch("toybox", new LineQuality());
        _match.UntilPlay();

        Send(new SpawnBotRpcRequest { BotCount = 2 });
        Send(new SetPlayerStateRpcRequest { Player = Me });

        // One count covers both cheats. Twelve players are in the match: two more bots would give
        // 14, a winner 11, and both together 13.
        Assert.Equal(12, _match.Server.Standings().Count(player => !player.HasWon));
    }

    [Fact]
    public void Heroes_get_names_skins_wheels_and_toys_and_the_client_sees_it()
    {
        Start("toybox");
        var skin = new Skin
        {
            Id = 2,
            Grade = 1,
            SkinColor = 3,
        };
        var slot = new WheelSlot { CustomizationType = PlayerSetup.TauntSlots, Id = 2 };

        Send(new ChangeNameRequest { NewName = "Zed" });
        Send(new SetSkinForAllPlayersRpcRequest { Skin = skin });
        // Comes after the skin for all, so one hero ends with 3 and the other eleven keep 2. The
        // unknown skin 999 that follows must leave the 3 in place.
        Send(new SetSkinForPlayerRpcRequest { Character = MyHero, Skin = skin with { Id = 3 } });
        Send(new SetSkinForPlayerRpcRequest { Character = MyHero, Skin = skin with { Id = 999 } });
        Send(new SetWheelActionForAllPlayersRpcRequest { SlotId = 7, WheelSlot = slot });
        Send(
            new SetWheelActionRpcRequest
            {
                Player = Me,
                SlotId = 0,
                WheelSlot = slot with { Id = 1 },
            }
        );
        // There is no slot -1. The requests after it show that the server carries on.
        Send(new SetWheelActionRpcRequest { Player = Me, SlotId = -1 });
        Send(new SetItemForAllPlayersRpcRequest { ItemType = Mallet });
        // Replaces the mallet of one hero, which leaves eleven mallets. The odd SkinId doesn't
        // keep the toy from him, and the unknown type 9999 below doesn't take it away.
        Send(
            new SetPlayerItemRpcRequest
            {
                Character = MyHero,
                ItemType = CorkGun,
                SkinId = -5,
            }
        );
        Send(new SetPlayerItemRpcRequest { Character = MyHero, ItemType = new(9999) });

        Assert.Equal("Zed", Client.Get<Name>(Me).Value.Text);
        Assert.Equal(3, Client.Get<ActualSkinData>(MyHero).Id);
        Assert.Equal(11, Heroes.Count(hero => Server.Get<Skin>(hero).Id == 2));
        Assert.Equal(1, Client.Buffer<WheelSlot>(Me)[0].Id);
        Assert.All(_match.Client.Standings(), player => Assert.Equal(slot, Client.Buffer<WheelSlot>(player.Player)[7]));
        Assert.Equal(CorkGun, Client.Get<ItemHandCharacter>(MyHero).Type);
        Assert.Equal(11, Heroes.Count(hero => Server.Get<ItemHandCharacter>(hero).Type == Mallet));
    }

    [Fact]
    public void Heroes_attack_jump_and_taunt_on_command()
    {
        Start("first-steps");

        Send(new PlayTauntRpcRequest { Player = Me, TauntID = 2 });
        Assert.Equal(2, Client.Get<CharacterTauntData>(MyHero).TauntID);
        // No wheel cheat is sent in this test, so slot 7 still has what the match put there.
        Assert.Equal(PlayerSetup.EmojiSlots, Server.Buffer<WheelSlot>(_match.PlayerWith(1))[7].CustomizationType);
        // The longer wait lets the reset finish, so that the next taunt begins from a hero at
        // rest.
        Send(new CharacterResetRpcRequest { PlayerId = MyId }, wait: 2);
        Send(new SelectCustomizationSlotRpcRequest { Player = Me, Slot = 1 });
        Assert.Equal(1, Client.Get<CharacterTauntData>(MyHero).TauntID);

        Send(new CharacterResetRpcRequest { ResetAll = true }, wait: 2);
        // Sent without a wait, because the moment when all heroes attack in the air together is
        // short. Until looks for it as the match runs.
        Send(new PerformJumpAndAttackForAllPlayersRpcRequest { Delay = 0.2f }, wait: 0);
        _match.Until(
            () => Heroes.All(hero => IsAttacking(hero) && !Server.Get<KinematicCharacterBody>(hero).IsGrounded),
            1
        );
        // Ends the first attack, which could otherwise be taken for the second.
        Send(new CharacterResetRpcRequest { ResetAll = true }, wait: 2);
        Send(new PerformAttackForAllPlayersRpcRequest(), wait: 0);
        _match.Until(() => Heroes.All(IsAttacking), 1);

        bool IsAttacking(Entity hero) =>
            Server.Get<LocoStateMachineComponent>(hero).IsEnabled(LocoFeatureMask.FrameData);
    }

    [Fact]
    public void An_infinite_toy_lasts_until_that_is_switched_off_and_its_shots_are_counted()
    {
        Start("first-steps");
        Send(new InfiniteItemRpcRequest { Character = MyHero });
        Send(new SetPlayerItemRpcRequest { Character = MyHero, ItemType = CorkGun });
        // One shot more than the toy has charges: with 5 charges, 6 shots. An ordinary toy is used
        // up by then, so still holding it shows that it is infinite.
        var shots = Server.Get<ItemConsumableData>(ServedHero).Charges + 1;

        Shoot();
        Assert.Equal(CorkGun, Client.Get<ItemHandCharacter>(MyHero).Type);
        Assert.Equal(shots, Stats.RangedWeaponUsageCount);
        // The same request works as a switch: sent a second time, it makes the toy finite again,
        // and the same number of shots empties the hand.
        Send(new InfiniteItemRpcRequest { Character = MyHero });
        Shoot();
        Assert.Equal(ItemType.None, Client.Get<ItemHandCharacter>(MyHero).Type);

        void Shoot()
        {
            for (var i = 0; i < shots; i++)
            {
                Server.Create(
                    new ForcedInput(_match.PlayerWith(1), NetMatch.Now(Server)) { Button = Common.Input.Buttons.Tap }
                );
                // Lets each shot run its course before the next tap, so that every tap counts as
                // one.
                _match.Run(1.2);
            }
        }
    }

    [Fact]
    public void A_hero_is_put_anywhere_killed_and_carried_over_the_finish()
    {
        Start("first-steps");
        var above = Server.Get<LocalTransform>(ServedHero).Position + new Vector3(0, 30, 0);

        // A place that is not a number must be refused. Had the hero gone there, the distance
        // below would be NaN, which is never less than 1.
        Send(Respawn(new Vector3(float.NaN)));
        // The hero falls as soon as he is up there, so his height is checked from the first step
        // on and not after the usual wait.
        Send(Respawn(above), wait: 0);
        _match.Until(() => Vector3.Distance(above, Server.Get<LocalTransform>(ServedHero).Position) < 1, 1);
        Send(new KillPlayerRpcRequest { PlayerId = MyId });
        Assert.True(Client.Get<Health>(MyHero).IsDead);

        Send(new CompleteCheckpointForAllRpcRequest { CheckpointNumber = 1 });
        Assert.All(_match.Client.Standings(), player => Assert.InRange(player.Progress, 0.01, 0.99));
        // A number beyond the last checkpoint carries the player over the finish, while checkpoint
        // 1 above left everybody strictly between start and end.
        Send(new CompleteCheckpointRpcRequest { PlayerId = MyId, CheckpointNumber = 999 });
        Assert.True(_match.Server.Standings().Single(player => !player.IsBot).HasWon);
        Assert.True(Stats.TimeRemainingBeforePassed > 10 || _match.Server.State != GameFlowState.Play);

        RespawnPlayerRpcRequest Respawn(Vector3 at) =>
            new()
            {
                Identity = MyId,
                Strategy = SpawnPointStrategy.SpecificPoint,
                SpawnPoint = new() { Position = at },
            };
    }

    [Fact]
    public void Bots_stand_still_come_in_numbers_and_get_points()
    {
        Start("toybox");
        _match.Run(2);
        Assert.All(Heroes, hero => Assert.Equal(Vector3.Zero, Server.Get<CharacterControl>(hero).MoveVector));

        Send(new LevelResetRpcRequest());
        Send(
            new AddScoreRpcRequest
            {
                Player = Me,
                Score = 50,
                ForFirstNPlayer = 3,
                MinusX = 10,
                DoMinusXForFirstN = 2,
            }
        );
        // The 10 is taken off twice, from 50 to 40 and to 30. The next player gets 30 as well, and
        // the fifth gets nothing.
        Assert.Equal([50, 40, 30, 30, 0], _match.Client.Standings().Take(5).Select(player => player.Score));

        // Disabled is left false here, which sets the bots going again after Start has stopped
        // them.
        Send(new DisableBotsRpc());
        Send(new SetBotRatingRpcRequest { Rating = 777 });
        // Asks for far more bots than there is room for, so the count must stop at MaxPlayers. The
        // longer wait gives them time to appear.
        Send(new SpawnBotRpcRequest { BotCount = 255 }, wait: 3);
        Assert.Equal(777, Server.Singleton<RoomSkillRating>().Value);
        Assert.Equal(MatchCheatSystem.MaxPlayers, _match.Client.Standings().Count);
        Assert.Contains(
            Heroes,
            hero => Server.TryGet(hero, out CharacterControl control) && control.MoveVector != Vector3.Zero
        );
    }

    [Fact]
    public void Toy_stands_and_their_order_start_anew()
    {
        Start("toybox");
        // Both have to be past their first state, or the resets below would have nothing to show.
        _match.Until(() => !IsStandNew() && !IsOrderNew());

        Send(new DispenserManagerResetRpcRequest(), wait: 0);
        _match.Until(IsOrderNew, 1);
        // Resetting the order leaves the stands alone, so the second request is needed for them.
        Assert.False(IsStandNew());
        Send(new ItemDispenserResetRpcRequest(), wait: 0);
        _match.Until(IsStandNew, 1);

        bool IsStandNew() => Server.Get<ItemDispenserState>(Server.Query<ItemDispenser>().First).IsFirstSpawn;
        bool IsOrderNew() =>
            Server.Get<ItemDispenserQueueManager>(Server.Query<ItemDispenserQueueManager>().First).BufferIndex
            == ItemDispenserQueueManager.None;
    }

    [Fact]
    public void Coins_come_back()
    {
        Start("coin-garden");
        var coin = Server.Query<CollectablesDispenser>().First;
        ref var taken = ref Server.Get<CollectablesDispenserState>(coin);
        taken.CurrentItem = CollectablesType.None;
        // The coin is taken, and its own return put off by 100,000 ticks, so only the cheat can
        // bring it back within the test.
        taken.DelayedTimeOfSpawn = NetMatch.Now(Server).Add(100_000);

        Send(new CollectablesResetRpcRequest());

        _match.Until(() => Server.Get<CollectablesDispenserState>(coin).CurrentItem != CollectablesType.None);
    }

    [Fact]
    public void A_team_wins_as_a_whole_and_so_a_coin_round_ends()
    {
        Start("Tandem Tumble");

        Send(
            new SetPlayerStateRpcRequest
            {
                Player = Me,
                First = 2,
                OnlyBots = true,
            }
        );

        Assert.Equal(GameFlowState.RoundIsOver, _match.Server.State);
        // The request picks the first 2, yet six players have won: the rest of the team wins with
        // them.
        Assert.Equal(6, _match.Client.Standings().Count(player => player.HasWon));
    }

    [Fact]
    public void A_match_starts_without_its_missing_guest_and_its_server_ends_on_command()
    {
        _match = new NetMatch(
            new MatchPlan
            {
                Level = "toybox",
                Guests = 2,
                AllowsCheats = true,
            },
            new LineQuality()
        );
        // The plan expects two guests but only one comes, so even after this time the server has
        // no flow. The forced start below then has to bring the match to its full twelve players.
        _match.Run(5);
        Assert.Null(_match.Server.Flow);

        Send(new MakeAllPlayersReadyRpcRequest { Force = true });
        _match.UntilPlay();
        Assert.Equal(12, _match.Server.Standings().Count);

        Send(new ServerForceExitRequest { ExitCode = 3, GracefulExit = true });
        Assert.True(_match.Server.IsClosed);
        Assert.Equal(3, _match.Server.ExitCode);
    }

    [Fact]
    public void One_punch_that_hits_two_is_counted_as_such()
    {
        Start("first-steps");
        var transform = Server.Get<LocalTransform>(ServedHero);
        var victims = Heroes.Where(hero => hero != ServedHero).ToArray();
        foreach (var (index, victim) in victims.Index())
            Server.Get<LocalTransform>(victim).Position = transform.TransformPoint(
                new Vector3(index * 0.5f - 0.25f, index < 2 ? 0 : 50, 0.9f)
            );

        Server.Create(
            new ForcedInput(_match.PlayerWith(1), NetMatch.Now(Server)) { Button = Common.Input.Buttons.Tap }
        );
        _match.Run(1);

        Assert.Equal(2, Stats.HandFightCounters.Hits);
        // The two hits make a single entry, since they come from the same punch.
        Assert.Single(Stats.MultipleHitsWithHands!);
        Assert.Equal(0, Stats.FlyAttacksFightCounters.Hits);
    }

    [Fact]
    public void A_knockout_counts_once_although_its_victim_flies_and_then_lies()
    {
        Start("toybox");
        var victim = Heroes.First(hero => hero != ServedHero);
        // The reaction is looked up by its name, so the test holds no number for it.
        Server.Singleton<EnumNames>().Blob.TryGetValue(typeof(HitReactionType), "MegaKnock", out var mega);
        ScoreExtension.TryGetTeamId(Server, Server.Get<PlayerLink>(victim).PlayerEntity, out var team);
        // Makes the buffer long enough for index team: team 3 needs a length of 4. With a score of
        // 10 and a penalty of 3, two knockouts leave 7 and then 4.
        Server.SingletonBuffer<ScoreStorageComponent>().Resize(team + 1);
        Server.SingletonBuffer<ScoreStorageComponent>()[team].score = 10;
        Server.Singleton<KnockoutScoreSettings>().KnockoutPenalty = 3;

        KnockOut();
        Assert.Equal(1, Stats.BaseFightCounters.Knockouts);
        Assert.Equal(1, Stats.MegaKnockouts);
        Assert.Equal(7, Server.SingletonBuffer<ScoreStorageComponent>()[team].score);

        // Another one costs as much, even if it finds its victim still on the floor.
        KnockOut();
        Assert.Equal(4, Server.SingletonBuffer<ScoreStorageComponent>()[team].score);

        void KnockOut()
        {
            // Blow and reaction carry the same tick, the next one, which the server has yet to
            // simulate.
            var next = NetMatch.Now(Server).Add(1);
            Server.Set(
                victim,
                new HitmarkHolder
                {
                    Player = _match.PlayerWith(1),
                    Character = ServedHero,
                    HitTick = next,
                }
            );
            Server.Set(
                victim,
                new HitReactionComponent
                {
                    HitReactionBeginTick = next,
                    HitReactionType = new(mega),
                    ActualSource = ServedHero,
                    HitDirection = new Vector3(0, 0, 0.01f), // nearly straight up, so that nothing of the level is met
                }
            );
            // Waits for the two states in turn. On the second call the victim may still be lying
            // from the first, so without waiting for KnockedOut the loop could end before the new
            // blow has worked.
            foreach (var state in (string[])["KnockedOut", "Lying"])
                _match.Until(() => Server.Get<LocoStateMachineComponent>(victim).CurrentStateName == state, 10);
        }
    }

    /// <summary>Starts a match on this map, and runs it until the round is played. Nobody moves.</summary>
    void Start(string level)
    {
        _match = new NetMatch(
            new MatchPlan
            {
                Level = level,
                Guests = 1,
                AllowsCheats = true,
            },
            new LineQuality()
        );
        // Stops the client's own hero from wandering. The bots are stopped below while the match
        // is only Ready, before they could set off.
        Client.TrySystem<WanderSystem>()!.Enabled = false;
        _match.Until(() => _match.Server.State == GameFlowState.Ready);
        Send(new DisableBotsRpc { Disabled = true });
        _match.UntilPlay();
    }

    /// <summary>
    /// Runs the match for the given time after sending. Pass 0 if the effect is brief, and follow
    /// it with Until.
    /// </summary>
    void Send<T>(T cheat, double wait = 0.4)
        where T : IComponent
    {
        Client.CreateRpcCommandRequest(cheat);
        _match.Run(wait);
    }
}
