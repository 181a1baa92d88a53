/*
 * Checks the views, effects and sounds of toys against a running ShownMatch. The tests bring a
 * match to the state they need, then write components by hand and often call UpdateNow on single
 * systems, so that a result can be checked without a whole frame of the match in between. Toy
 * turns a name into an item type, and Requests copies the effect requests that exist at that
 * moment. Waiting for a loaded body or view comes first wherever bones or view entities are read.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Transforms;
using Pexa.Client.Audio;
using Pexa.Client.Items;
using Pexa.Client.RangedWeapons;
using Pexa.Common.Character;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.ImpactEffects;
using Pexa.Common.Items;
using Pexa.Common.Ranged;
using Pexa.Generated;
using Pexa.Utils.Animator;

namespace Pexa.Tests;

/// <summary>Tests how toys are seen and heard: in hands, on offer and in flight.</summary>
[Collection(nameof(ShownMatch))]
public sealed class ToyViewTests
{
    static ItemType Toy(string name)
    {
        // The name is looked up in the match content, so an unknown toy fails here and not later
        // as a wrong item.
        Assert.True(ShownMatch.Content.Enums.TryGetValue(typeof(ItemType), name, out var value));
        return new ItemType(value);
    }

    [Fact]
    public void A_toy_hangs_where_it_is_used_or_put_away_and_its_loss_is_seen_there()
    {
        using var game = new ShownMatch("training");
        var world = game.World;
        game.UntilPlay();
        // The bones belong to the loaded body, so they can be read only once loading is done.
        game.Until(() => world.Get<ActualSkinData>(game.Hero).LoadingStatus == SkinGradeLoadedStatus.GradeLoaded);
        var bones = world.Buffer<BoneElement>(world.Get<ActualSkinData>(game.Hero).GradeEntity);
        var hand = new ItemHandCharacter
        {
            Type = Toy("BubbleCannon"),
            SkinId = 211,
            EquipTick = game.Now,
        };

        foreach (
            var (status, isHardDrop, bone, effect) in new[]
            {
                (ItemStatus.Active, true, PexaHumanBodyBones.RightHandProp, "Splash"),
                (ItemStatus.Inactive, false, PexaHumanBodyBones.UpperChest, "BubblePop"),
            }
        )
        {
            world.Set(game.Hero, hand);
            world.Set(game.Hero, new ItemConsumableData { Charges = 5 });
            // Frames have to pass before the toy has a view that can be read from the hero's
            // buffer.
            game.Run(3);

            // The status alone decides the bone: an active toy hangs at the right hand's prop and
            // an inactive one at the upper chest.
            world.Get<ItemHandCharacter>(game.Hero).Status = status;
            world.System<ItemStatusAttachUpdateSystem>().UpdateNow();
            world.System<ItemDropViewSystem>().UpdateNow();
            var view = world.Buffer<CharacterViewItemsVisuals>(game.Hero)[0].Entity;
            Assert.Equal(bones[(int)bone].Entity, world.Get<Parent>(view).Value);

            // An empty item means that the toy is lost. The system then runs twice, and there must
            // still be only one request, placed at the bone where the toy last hung: "Splash" for
            // a hard drop, "BubblePop" otherwise.
            world.Set(game.Hero, new ItemHandCharacter());
            world.Get<ItemDropView>(game.Hero).IsHardDrop = isHardDrop;
            world.System<ItemDropViewSystem>().UpdateNow();
            world.System<ItemDropViewSystem>().UpdateNow();
            var asked = Assert.Single(Requests(world), request => request.EffectPresetId == Hash128.Of(effect));
            Assert.Equal((bones[(int)bone].Entity, false), (asked.Target, asked.IgnoreSound));
            game.Run(3);
        }
    }

    [Fact]
    public void A_toy_that_was_taken_in_the_countdown_leaves_the_hand_at_the_start_of_play()
    {
        using var game = new ShownMatch("first-steps");
        var world = game.World;
        game.Until(() => game.Match.State == GameFlowState.Ready);
        // Kept because game.Hero becomes another entity when play starts, and the toy hung on this
        // one.
        var first = game.Hero;
        game.Until(() => world.Get<ActualSkinData>(first).LoadingStatus == SkinGradeLoadedStatus.GradeLoaded);
        world.Set(
            first,
            new ItemHandCharacter
            {
                Type = Toy("BubbleCannon"),
                SkinId = 211,
                EquipTick = game.Now,
            }
        );
        world.Set(first, new ItemConsumableData { Charges = 5 });
        game.Run(3);
        var toy = world.Buffer<CharacterViewItemsVisuals>(first)[0].Entity;

        game.Until(() => game.Hero != first);
        game.Run(5);
        Assert.False(world.Exists(toy));
    }

    static List<ImpactEffectCreateRequest> Requests(World world)
    {
        var requests = new List<ImpactEffectCreateRequest>();
        foreach (var row in world.Query<ImpactEffectCreateRequest>())
            requests.Add(row.Get<ImpactEffectCreateRequest>());
        return requests;
    }

    [Fact]
    public void A_toy_on_offer_floats_and_turns_and_the_wait_for_the_next_is_shown()
    {
        using var game = new ShownMatch("toybox");
        var world = game.World;
        game.UntilPlay();
        var offers = world.Query<ItemDispenserViewData, ItemDispenserReloadingIndicatorComponent>();
        // The view is loaded while the match runs, so this waits until it has the component that
        // holds its visual root.
        game.Until(() =>
            world.Has<ItemVisualRootHolderComponent>(world.Get<ItemDispenserViewData>(offers.First).Entity)
        );
        var dispenser = offers.First;
        // This is a reference into the world, so the writes below reach the system, and PositionY
        // is later read as the system left it.
        ref var animation = ref world.Get<ItemDispencerAnimationViewData>(dispenser);
        var view = world.Get<ItemDispenserViewData>(dispenser).Entity;
        animation.HaveOverrideTween = true;
        animation.TweenData = new TweenData
        {
            PickUpsVisualIdleRotation = new Vector3(0, MathF.PI, 0),
            PickUpsVerticalTweenCurve = BlobAnimationCurve.Smooth((0, 0), (1, 1)),
            PickUpsVerticalTweenPeriod = 2,
        };
        // Time starts at a full period of 2. Thirty updates of 1/60 s add 0.5 s, which is a
        // quarter of the next period, hence Evaluate(0.25f). In the same time a turn of pi per
        // second makes 90 degrees, so forward ends up pointing along X.
        animation.Time = 2;
        world.Get<LocalTransform>(view).Rotation = Quaternion.Identity;

        for (var frame = 0; frame < 30; frame++)
            world.System<ItemTweenAndRotateSystem>().UpdateNow();

        var transform = world.Get<LocalTransform>(view);
        Assert.Equal(
            animation.TweenData.PickUpsVerticalTweenCurve.Evaluate(0.25f),
            transform.Position.Y - animation.PositionY,
            0.01f
        );
        Assert.Equal(1, Vector3.Transform(Vector3.UnitZ, transform.Rotation).X, 0.01f);

        world.Get<ItemDispenser>(dispenser).Delay = 3;
        var indicator = world.Get<ItemDispenserReloadingIndicatorComponent>(dispenser).Presenter!;
        // A delay of 3 s is 180 ticks at 60 a second, so with 90 left the circle is half full, and
        // with 0 left it is full. The order of the rows matters: a paused or overdue dispenser
        // hides the indicator without filling it anew, so the 1 of the second row stays.
        foreach (
            var (ticks, isPaused, isShown, share) in new[]
            {
                (90, false, true, 0.5f),
                (0, false, true, 1),
                (90, true, false, 1),
                (-1, false, false, 1),
            }
        )
        {
            world.Set(
                dispenser,
                new ItemDispenserState { DelayedTimeOfSpawn = game.Now.Add(ticks), IsPause = isPaused }
            );
            world.System<DispenserReloadUpdateSystem>().UpdateNow();
            Assert.Equal((isShown, share), (indicator.Object.Active, indicator.ReloadingIndicator.FillAmount));
        }
    }

    [Fact]
    public void A_shot_and_a_slap_are_those_of_the_toys_skin()
    {
        using var game = new ShownMatch("training");
        var world = game.World;
        game.UntilPlay();

        var seen = new List<object?>();
        foreach (var skin in new[] { 210, 211, 9999 })
        {
            var shot = world.Create(new RangedWeaponProjectile { ItemType = Toy("BubbleCannon"), ItemSkinId = skin });
            // Two updates in a row must not load a second view: the shot keeps two linked entries,
            // with the view at index 1. Destroying the shot takes the view with it.
            world.System<RangedWeaponProjectileViewLoadSystem>().UpdateNow();
            world.System<RangedWeaponProjectileViewLoadSystem>().UpdateNow();
            var parts = world.Buffer<LinkedEntity>(shot);
            Assert.Equal(2, parts.Length);
            var view = parts[1].Value;
            seen.Add(world.Get<Engine.Rendering.RenderMesh>(view).Mesh);
            world.Destroy(shot);
            Assert.False(world.Exists(view));
        }
        Assert.NotEqual(seen[0], seen[1]);
        // An unknown skin, 9999, falls back to the mesh of skin 210, while 211 has one of its own.
        Assert.Equal(seen[0], seen[2]);

        world.Set(game.Hero, new ItemHandCharacter { Type = Toy("Fish"), SkinId = 21 });
        var slap = world.Singleton<SoundServiceSingletonStorage>().Service.GetSoundByName("toys/slap")!;
        using var commands = world.NewCommands();
        commands.MakeSound(Entity.Null, 0, 0, slap, game.Hero);
        // The sound is only recorded until the playback. After that the wait goes on until some
        // sound carries the label of the skin that the hero holds.
        commands.Playback();
        game.Until(() => SlapIsOf(1), 5);

        bool SlapIsOf(float label)
        {
            foreach (var row in world.Query<AudioSound>())
                if (row.Get<AudioSound>().Event.GetParameter("pickup_skin_Fish") == label)
                    return true;
            return false;
        }
    }
}
