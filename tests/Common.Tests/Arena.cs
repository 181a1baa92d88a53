using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Physics;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Character;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Combat;
using Pexa.Common.Combat.Authoring;
using Pexa.Common.Combat.FrameData;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;

namespace Common.Tests;

/// <summary>Heroes with the game's own content on a floor without a screen, played tick by tick.</summary>
sealed class Arena : IDisposable
{
    static readonly ContentFolder Content = ContentFolder.Find();
    static readonly EnumNamesBlob Names = EnumNamesBlob.Read(Content);
    static readonly MachineLibrary Machines = new(Content, Names);
    static readonly CombatContent Combat = new(Content, Names);

    public readonly World World = new("LocalWorld");

    public Arena(Vector3 floor)
    {
        World.OnError = (system, error) => throw new InvalidOperationException($"{system.GetType().Name}: {error}", error);
        World.AddSystems(World.FindSystems(WorldKind.Local, typeof(World).Assembly, typeof(CharacterAspect).Assembly));
        _ = new LocalTicks(World);
        World.Create(new PhysicsStep { Gravity = new Vector3(0, -27, 0) });
        Combat.AddTo(World);
        World.Add(World.Create(LocalTransform.Identity), new PhysicsCollider(Collider.Box(new BoxGeometry(new Vector3(0, -0.5f, 0), floor))));
    }

    public Entity Add(Vector3 place, float yaw)
    {
        var hero = World.Create();
        new CharacterBlueprint().AddTo(World, hero, new LocalTransform(place, Engine.Maths.Rotations.AboutUp(yaw)), Machines["character"]);
        var info = World.Get<ColliderInfo>(hero);
        FighterParts.AddTo(World, hero, info.Collider, info.CharacterCollisionFilter, Combat.HitShapes("Hero"));
        return hero;
    }

    public void Tick()
    {
        World.Time = new WorldTime(World.Time.Elapsed + 1 / 60.0, 1 / 60f);
        World.Update();
    }

    public void Dispose() => World.Dispose();
}

public class Fights(ITestOutputHelper output)
{
    [Fact]
    public void Look()
    {
        using var arena = new Arena(new Vector3(20, 1, 20));
        var one = arena.Add(new Vector3(0, 0.05f, -1), 0);
        var two = arena.Add(new Vector3(0.2f, 0.05f, 1), 180);
        for (var i = 0; i < 60; i++)
        {
            if (i == 5)
            {
                arena.World.Get<FrameDataComponent>(one).ShouldProcess = true;
                arena.World.Get<FrameDataComponent>(one).CurrentTrick = 1;
            }
            arena.Tick();
            var state = arena.World.Get<FrameDataComponent>(one);
            output.WriteLine($"{i} {arena.World.Get<LocalTransform>(one).Position} {state.FrameDataFlags} {state.SeriesCounter} target {arena.World.Get<Pexa.Common.Character.TargetSelection.Components.SelectedTarget>(one).Entity} hit {arena.World.Get<Pexa.Common.Character.Processors.LocoProcessors.HitReactionComponent>(two).HitReactionType} v {arena.World.Get<KinematicAndDynamicMovement>(one).KinematicVelocity}  stop {arena.World.Get<CharacterHitStopComponent>(one).EndTick}");
            if (i == 4 || i==8) output.WriteLine(arena.World.DescribeSystems());
        }
    }
}
