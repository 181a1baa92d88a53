/*
 * Measures one tick of character movement for twelve heroes who hang in the air before a ledge.
 * The world is put together by hand from the hill level of PhysicsRows, a box for each hero and
 * the character rules and state machine read from the content folder. The three systems are then
 * called directly, in the order physics, checkers, locomotion. After each tick the heroes are put
 * back, so that each run measures the same situation.
 */
using System.Numerics;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Physics;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Character;
using Pexa.Common.Gameplay.Character;
using Pexa.Common.Gameplay.Character.Checkers;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;

namespace Pexa.Bench;

static class MovementRows
{
    const int Heroes = 12;

    /// <summary>All heroes are in the air in front of a ledge, with walls to run along, so that every probe finds
    /// something.</summary>
    [Row]
    static void Movement(Measure measure)
    {
        var content = ContentFolder.Find();
        var names = EnumNamesBlob.Read(content);
        var machine = new MachineLibrary(content, names)["character"];
        // The state is looked up by name because the component stores its index in the machine;
        // the index is needed again after each tick.
        var falling = (ushort)Array.FindIndex(machine.States, state => state.Name.Text == "Fall");

        var world = new World("Bench");
        MovementRules.Read(content, names).AddTo(world);
        var (vertices, indexes) = PhysicsRows.Level();
        world.Add(world.Create(LocalTransform.Identity), new PhysicsCollider(Collider.Mesh(vertices, indexes)));
        var physics = world.AddSystem<PhysicsWorldSystem>();
        // Keeps each hero with its first transform, which the measured action writes back.
        var starts = new (Entity hero, LocalTransform transform)[Heroes];
        for (var i = 0; i < Heroes; i++)
        {
            // Heroes stand 6 apart, from x = -33 to x = 33. The first is at (-33, 6, 0.55) and its
            // box is centred 1.5 further along z, at (-33, 6, 2.05).
            var transform = LocalTransform.At(new Vector3(i * 6 - 33, 6, 0.55f));
            world.Add(
                world.Create(LocalTransform.At(transform.Position + new Vector3(0, 0, 1.5f))),
                new PhysicsCollider(Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(3, 3, 2))))
            );
            starts[i] = (world.Create(), transform);
            CharacterBlueprint.Read(content, names).AddTo(world, starts[i].hero, transform, machine);
        }
        var checkers = world.AddSystem<CheckerSystem>();
        var locomotion = world.AddSystem<CharacterLocomotionSystem>();
        world.Time = new WorldTime(0, 1 / 60f);
        var context = world.Create(
            new WorldContext
            {
                SimulationTickRate = 60,
                DT = 1 / 60f,
                Gravity = new Vector3(0, -27, 0),
                PhysicsWorld = world.Singleton<PhysicsWorld>(),
            }
        );
        var tick = 0u;
        measure.Within(
            "12 heroes in the air at a ledge, one tick",
            () =>
            {
                // The tick is raised before the systems run, so the first one is number 1 and no
                // two runs share a number.
                world.Get<WorldContext>(context).CurrentTick = new NetworkTick(++tick);
                physics.UpdateNow();
                checkers.UpdateNow();
                locomotion.UpdateNow();
                // Without this reset the heroes would fall, land or leave the ledge, and later
                // samples would measure other work. Writing the values back is part of the
                // measured time.
                foreach (var (hero, transform) in starts)
                {
                    world.Set(hero, transform);
                    world.Set(hero, new KinematicAndDynamicMovement { DynamicVelocity = new Vector3(1, 0, 4) });
                    ref var state = ref world.Get<LocoStateMachineComponent>(hero);
                    // Both fields get the same state, so the next tick doesn't begin with what
                    // looks like a change of state.
                    state.StateOnPreviousTick = state.CurrentState = falling;
                }
            },
            TimeSpan.FromMilliseconds(1.5)
        );
    }
}
