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
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;

namespace Pexa.Tests;

/// <summary>The hero of the game in a small level of boxes, played tick by tick without a screen.</summary>
sealed class HeroCourse : IDisposable
{
    const float Step = 1 / 60f;
    static readonly ContentFolder Content = ContentFolder.Find();
    static readonly EnumNamesBlob Names = EnumNamesBlob.Read(Content);
    static readonly MachineLibrary Machines = new(Content, Names);

    public readonly World World = new("LocalWorld")
    {
        OnError = (_, error) => throw new InvalidOperationException(error.Message, error),
    };
    public readonly Entity Hero;

    /// <summary>The slot of the wheel that the player has chosen last.</summary>
    public sbyte TauntSlot = -1;

    readonly List<(Entity platform, Func<float, LocalTransform> path)> _platforms = [];
    Singletons _rules = new();
    NetworkTick _tick = new(100);

    public HeroCourse(float height = 0, bool floor = true)
    {
        MovementRules.Read(Content, Names).AddTo(World);
        World.AddSystems([
            typeof(PhysicsWorldSystem),
            typeof(TrackedTransformSystem),
            typeof(CheckerSystem),
            typeof(CharacterLocomotionSystem),
        ]);
        World.Create(
            new WorldContext
            {
                SimulationTickRate = 60,
                DT = Step,
                PhysicsWorld = World.Singleton<PhysicsWorld>(),
                Gravity = World.Singleton<PhysicsStep>().Gravity,
            }
        );
        Hero = World.Create();
        var blueprint = CharacterBlueprint.Read(Content, Names);
        blueprint.AddTo(World, Hero, LocalTransform.At(new Vector3(0, height + 0.02f, 0)), Machines[blueprint.Machine]);
        if (floor)
            WithBox(new Vector3(60, 1, 400), Vector3.Zero);
    }

    public Vector3 Position => World.Get<LocalTransform>(Hero).Position;
    public Vector3 Velocity => World.Get<KinematicCharacterBody>(Hero).RelativeVelocity;
    public float Speed => new Vector2(Velocity.X, Velocity.Z).Length();
    public bool IsGrounded => World.Get<KinematicCharacterBody>(Hero).IsGrounded;
    public string State => World.Get<LocoStateMachineComponent>(Hero).CurrentStateName;

    /// <summary>Adds a box whose top is at a position. With a positive pitch it rises ahead.</summary>
    public HeroCourse WithBox(Vector3 size, Vector3 top, float pitch = 0, PhysicsMaterial? material = null)
    {
        var box = Collider.Box(new BoxGeometry(new Vector3(0, -size.Y / 2, 0), size), material: material);
        World.Add(
            World.Create(
                new LocalTransform(top, Quaternion.CreateFromAxisAngle(Vector3.UnitX, -pitch * MathF.PI / 180))
            ),
            new PhysicsCollider(box)
        );
        return this;
    }

    /// <summary>A long slope that starts at the hero's feet, some metres ahead.</summary>
    public HeroCourse WithSlope(float ahead, float pitch, float length = 60)
    {
        var (sin, cos) = MathF.SinCos(pitch * MathF.PI / 180);
        return WithBox(
            new Vector3(10, 3, length),
            new Vector3(0, sin, cos) * (length / 2) + new Vector3(0, 0, ahead),
            pitch
        );
    }

    /// <summary>Adds a platform that follows a path, given by the seconds since the start.</summary>
    public HeroCourse WithPlatform(Vector3 size, Func<float, LocalTransform> path)
    {
        var platform = World.Create(path(0));
        World.Add(platform, new PhysicsCollider(Collider.Box(new BoxGeometry(new Vector3(0, -size.Y / 2, 0), size))));
        World.Add(
            platform,
            new TrackedTransform
            {
                CurrentFixedRateTransform = path(0).Rigid,
                PreviousFixedRateTransform = path(0).Rigid,
            }
        );
        _platforms.Add((platform, path));
        return this;
    }

    public void Tick(Vector2 stick = default, Buttons buttons = Buttons.Empty)
    {
        _tick = _tick.Add(1);
        ref var input = ref World.Get<CurrentInput>(Hero);
        input = new CurrentInput
        {
            PervInput = input.Value,
            Value = new Input
            {
                Tick = _tick,
                Direction = stick,
                Buttons = (int)buttons,
                TauntSlot = TauntSlot,
            },
        };
        World.Get<CharacterControl>(Hero).MoveVector = new Vector3(stick.X, 0, stick.Y);
        ref var context = ref World.Singleton<WorldContext>();
        context.CurrentTick = _tick;
        World.Time = new WorldTime(_tick.Index * (double)Step, Step);
        foreach (var (platform, path) in _platforms)
            World.Set(platform, path((_tick.Index - 100) * Step));
        World.Update();
        foreach (var row in World.Query<LocoStateMachineComponent>())
            LocoStateMachineExecutor.Tick(
                row,
                new StateMachineContext
                {
                    WorldContext = ref context,
                    Singletons = ref _rules,
                    TargetEntity = Hero,
                }
            );
    }

    /// <summary>Plays for some ticks, or until a condition holds. Returns the number of ticks.</summary>
    public int Play(int ticks, Vector2 stick = default, Buttons buttons = Buttons.Empty, Func<bool>? until = null)
    {
        for (var i = 1; i <= ticks; i++)
        {
            Tick(stick, buttons);
            if (until?.Invoke() == true)
                return i;
        }
        return until == null ? ticks : int.MaxValue;
    }

    public void Dispose() => World.Dispose();
}
