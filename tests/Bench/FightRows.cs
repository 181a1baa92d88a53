/*
 * Measures one tick of a complete local match in which twelve heroes strike at each other under
 * twelve bubbles. The setup loads the match content, adds the local systems and a floor, and runs
 * a few frames before it places the heroes and bubbles. The measured action then restores the
 * starting situation, gives the heroes their input and runs one frame. Frame serves both phases
 * and shares the elapsed time between them, so the world's clock runs on without a jump.
 */
using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Physics;
using Engine.Transforms;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.LevelManagement;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Ranged;
using Pexa.Generated;

namespace Pexa.Bench;

static class FightRows
{
    /// <summary>
    /// The label of the row repeats this number as text. It also sets the spacing of the ring: 360
    /// / 12 puts a hero every 30 degrees.
    /// </summary>
    const int Heroes = 12;

    /// <summary>Measures heroes in a ring who all strike at each other with fish, while a bubble flies above
    /// each.</summary>
    [Row]
    static void Fight(Measure measure)
    {
        var content = new MatchContent(ContentFolder.Find());
        var world = new World("Bench");
        content.AddTo(world);
        // The systems are searched for in both assemblies, so a new local system is measured
        // without a change here.
        world.AddSystems(World.FindSystems(WorldKind.Local, typeof(World).Assembly, typeof(MatchContent).Assembly));
        // The object itself isn't needed afterwards, only what its constructor does with the
        // world.
        _ = new LocalTicks(world);
        world.Create(new LoadLevelSystemData { SceneEntity = world.Create() });
        // With its centre at -0.5 and a height of 1, the floor has its top at 0, the height at
        // which the heroes start.
        world.Add(
            world.Create(LocalTransform.Identity),
            new PhysicsCollider(Collider.Box(new BoxGeometry(new Vector3(0, -0.5f, 0), new Vector3(40, 1, 40))))
        );
        var elapsed = 0.0;
        // These frames let the systems run before the template and the projectile buffer are
        // looked up below.
        for (var i = 0; i < 5; i++)
            Frame();

        content.Enums.TryGetValue(typeof(ItemType), "Fish", out var fish);
        content.Enums.TryGetValue(typeof(ItemType), "BubbleCannon", out var cannon);
        var template = world.Template("character");
        var bubble = world.SingletonBuffer<RangedWeaponProjectileGroupElement>()[0].ProjectileTemplateEntity;
        var heroes = new (Entity hero, Entity bubble, LocalTransform start)[Heroes];
        for (var i = 0; i < Heroes; i++)
        {
            // The same rotation turns both the offset and the hero, so the centre of the ring lies
            // 2 units along the hero's own positive Z axis, wherever the hero stands.
            var rotation = Engine.Maths.Rotations.AboutUp(i * 360f / Heroes);
            heroes[i] = (
                world.Instantiate(template),
                world.Instantiate(bubble),
                new LocalTransform(Vector3.Transform(new Vector3(0, 0, -2), rotation), rotation)
            );
            world.Set(heroes[i].hero, new PlayerLink { PlayerEntity = world.Create() });
            // The tick of destruction is 536,870,912, far beyond what a measurement reaches, so
            // the bubbles aren't removed by age.
            world.Set(
                heroes[i].bubble,
                new RangedWeaponProjectile { DestroyTick = new NetworkTick(1 << 29), ItemType = cannon }
            );
        }
        var tick = 0;
        measure.Within(
            "12 heroes in a fight under 12 projectiles, one tick",
            () =>
            {
                tick++;
                foreach (var (hero, flying, start) in heroes)
                {
                    // Position, health, item and charges are written anew before each tick.
                    // Otherwise knocked-back or dead heroes and spent charges would make later
                    // ticks cheaper than the first.
                    world.Set(hero, start);
                    world.Set(hero, new Health { Hp = 1 });
                    world.Set(hero, new ItemHandCharacter { Type = fish, Status = ItemStatus.Active });
                    world.Set(hero, new ItemConsumableData { Charges = 5 });
                    world.Set(flying, LocalTransform.At(start.Position + new Vector3(0, 5, 0)));
                    // The hero's picture takes these in each frame; there is none here.
                    world.Buffer<SetAnimationParameter>(hero).Clear();
                    world.Buffer<SetPickupAnimationParameter>(hero).Clear();
                    var inputs = world.Buffer<Input>(hero);
                    // Keeps the buffer from growing over a long measurement: once it holds nine
                    // inputs it is emptied, and the new one becomes the first.
                    if (inputs.Length > 8)
                        inputs.Clear();
                    // The input is meant for the next tick, which the frame below is about to run.
                    // All heroes tap together in runs 8, 16 and so on, and release the button in
                    // the seven runs between.
                    inputs.Add(
                        new Input
                        {
                            Tick = world.Singleton<NetworkTime>().ServerTick.Add(1),
                            TauntSlot = -1,
                            EmojiSlot = -1,
                            Buttons = tick % 8 == 0 ? (int)Buttons.Tap : 0,
                        }
                    );
                }
                Frame();
            },
            TimeSpan.FromMilliseconds(2)
        );

        void Frame()
        {
            // The addition takes place before the value is passed, so the first frame already has
            // a time of 1/60, in line with its step.
            world.Time = new WorldTime(elapsed += 1 / 60.0, 1 / 60f);
            world.Update();
        }
    }
}
