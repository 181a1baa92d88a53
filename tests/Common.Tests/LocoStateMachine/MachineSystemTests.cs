using System.Numerics;
using Engine.Animation;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Physics;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Animation;
using Pexa.Common.Bot;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.Systems;
using Pexa.Common.Character.Taunts;
using Pexa.Common.Enums;
using Pexa.Common.Gameplay.Character;
using Pexa.Common.ImpactEffects;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Match;
using Pexa.Common.Player;

namespace Pexa.Tests;

/// <summary>A hero and a level object in a world with all systems of a match.</summary>
public sealed class MachineSystemTests : IDisposable
{
    static readonly MatchContent Content = new(ContentFolder.Find());

    static readonly string[] Rooms =
    [
        "Pexa.Common.Gameplay.Character",
        "Pexa.Common.Character.Taunts",
        "Pexa.Common.Input",
    ];

    readonly World world = new("LocalWorld")
    {
        OnError = (system, error) => throw new InvalidOperationException($"{system}: {error}", error),
    };
    readonly Entity hero,
        door,
        solid;

    public MachineSystemTests()
    {
        Content.Combat.AddTo(world);
        Content.Taunts.AddTo(world);
        Content.Items.AddTo(world);
        world.Create(new PhysicsStep());
        world.Create(new BotsEnabled());
        world.AddSystems(
            World
                .FindSystems(WorldKind.Local, typeof(World).Assembly, typeof(MatchContent).Assembly)
                .Where(type =>
                    type.Namespace is { } room && (room.StartsWith("Engine") || Rooms.Any(room.StartsWith))
                    || type.IsSubclassOf(typeof(CommandBufferSystem))
                    || type.DeclaringType == typeof(WorldContext)
                )
        );
        _ = new LocalTicks(world);
        world.Time = new WorldTime(0, 1 / 60f);

        hero = Character(
            """
            { DefaultState: "Stand", Slots: ["Glow"], States: {
                Stand: { Transitions: [{ To: "Taunt", Conditions: ["Input_TauntSelected"] }] },
                Taunt: { Features: { PlayCustomization: true }, Transitions: [{ To: "Stand", Conditions: ["Input_Move"] }] } } }
            """
        );

        solid = world.Create(LocalTransform.Identity);
        door = world.Create(LocalTransform.Identity);
        world.Add(
            door,
            new LocoStateMachineComponent(
                Content.Machines.Bake(
                    """
                    { DefaultState: "Shut", Slots: ["Door"], States: {
                        Shut: { Actions: [{ Slots_EnableEntity: "Door" }], Transitions: [{ To: "Open", Conditions: ["Timeline_TimeInState >= 0.05"] }] },
                        Open: { Actions: [{ Slots_DisableEntity: "Door" }] } } }
                    """,
                    "door.json"
                )
            )
        );
        world.AddBuffer<ContinuesLocoConditionData>(door);
        world
            .AddBuffer<ViewLocoSlot>(door)
            .Add(
                new ViewLocoSlot
                {
                    Hash = new LocoViewSlot("Door").Hash,
                    Value = solid,
                    Type = SlotType.Collider,
                }
            );
        world.Add<LocoViewSlotState>(door);
        world.Add(
            door,
            new PhysicsCollider(
                Collider.Compound(
                    new CompoundChild(
                        Collider.Sphere(new SphereGeometry(Vector3.Zero, 1)),
                        RigidTransform.Identity,
                        solid
                    )
                )
            )
        );
        world.AddBuffer<ColliderKeyEntityPair>(door).Add(new ColliderKeyEntityPair(ColliderKey.Child(0), solid));
    }

    public void Dispose() => world.Dispose();

    Entity Character(string machine)
    {
        var character = world.Create();
        new CharacterBlueprint().AddTo(
            world,
            character,
            LocalTransform.Identity,
            Content.Machines.Bake(machine, "hero.json")
        );
        return character;
    }

    NetworkTick Now => world.Singleton<NetworkTime>().ServerTick;

    string State(Entity entity) => world.Get<LocoStateMachineComponent>(entity).CurrentStateName;

    void Run(int ticks = 1)
    {
        while (ticks-- > 0)
            world.Update();
    }

    void Press(Input input) => world.Buffer<Input>(hero).Put(input with { Tick = Now.Add(1) });

    [Fact]
    public void A_door_opens_and_no_longer_collides()
    {
        var shared = world.Get<PhysicsCollider>(door).Value!;
        Run(2);
        Assert.Null(world.System<LocoStateMachineSystem>().WaitingFor);
        Assert.Null(world.System<CharacterLocoStateMachineSystem>().WaitingFor);
        Assert.Equal(("Shut", false, true), (State(door), world.Has<Disabled>(solid), Collides()));
        Run(4);
        Assert.Equal(("Open", true, false), (State(door), world.Has<Disabled>(solid), Collides()));
        Assert.Equal(CollisionResponse.Collide, shared.Part(ColliderKey.Child(0)).Material.CollisionResponse);

        bool Collides() => world.Get<PhysicsCollider>(door).Value!.Part(ColliderKey.Child(0)).Material.IsSolid;
    }

    [Fact]
    public void A_taunt_is_picked_on_the_wheel_and_loops_until_the_hero_moves()
    {
        Run(2);
        var player = world.Create(new PlayerTag());
        world.AddBuffer<WheelSlot>(player).CopyFrom([new WheelSlot { Id = 0 }, new WheelSlot { Id = 1 }]);
        world.Set(hero, new PlayerLink { PlayerEntity = player });
        Press(new Input { TauntSlot = -1 });
        Run();
        Press(new Input { TauntSlot = 1 });
        Run();
        ref var taunt = ref world.Get<CharacterTauntData>(hero);
        Assert.Equal(("Taunt", Now, 1, true), (State(hero), taunt.StartTick, taunt.TauntID, taunt.TauntLooped));
        Assert.Equal(Hash128.Of("TauntDance"), world.Get<OverrideAnimationState>(hero).TauntSlot);

        var body = world.Create();
        var states = new AnimatorState[] { new("Other", new Motion(0), []), new("Taunt_General", new Motion(0), []) };
        world
            .AddBuffer<AnimatorLayer>(body)
            .Add(
                new AnimatorLayer
                {
                    Controller = new AnimatorController("test", [], [], [new ControllerLayer("Base", states, [], 0)]),
                    State = LayerState.At(1) with { Source = new PlayedState(1, 1.01f, 0) },
                }
            );
        var skin = new ActualSkinData { GradeEntity = body };
        TauntExtensions.ProcessTaunt(
            world,
            skin,
            ref world.Get<CharacterTauntData>(hero),
            default,
            Now,
            60,
            world.Singleton<TauntClipsData>(),
            AnimatorHash.Of("Taunt_General"),
            false
        );
        Assert.Equal(0.4f / 2.4f, world.Buffer<AnimatorLayer>(body)[0].State.Source.Time);
        Assert.Equal(Now.Add(-24), world.Get<CharacterTauntData>(hero).StartTick);
        var taunts = world.Singleton<TauntClipsData>();
        Assert.Equal((false, 0), (taunts.TryGetTauntClipDuration(-1, out var none), none));
        Assert.Equal((true, taunts.GetTauntDuration(0)), (taunts.TryGetTauntClipDuration(0, out var known), known));
        world.Destroy(body);

        Press(new Input { Direction = Vector2.UnitY });
        Run();
        Assert.Equal("Stand", State(hero));
        Run();
        Assert.False(world.Get<CharacterTauntData>(hero).StartTick.IsValid);
    }

    [Fact]
    public void Slots_face_the_way_the_hero_moves_and_follow_its_bones()
    {
        var glow = world.Create(LocalTransform.At(Vector3.UnitY));
        world.Add(glow, new Parent(hero));
        var bone = world.Create(LocalTransform.At(new Vector3(0, 5, 0)));
        world.Add<LocalToWorld>(bone);
        var body = world.Create();
        world.AddBuffer<BoneElement>(body).Add(new BoneElement(bone, PexaHumanBodyBones.Hips));
        world.Buffer<ViewLocoSlot>(hero).Clear();
        world
            .Buffer<ViewLocoSlot>(hero)
            .Add(
                new ViewLocoSlot
                {
                    Hash = new LocoViewSlot("Glow").Hash,
                    Value = glow,
                    Bone = PexaHumanBodyBones.Hips,
                    OffsetFromBonePos = new Vector3(0, 0.1f, 0),
                    OffsetFromBoneRot = Quaternion.Identity,
                }
            );

        Run();
        Ask(new Vector3(0, 9, 0));
        Assert.Equal(Quaternion.Identity, world.Get<LocalTransform>(glow).Rotation);
        Ask(new Vector3(3, 0, 0));
        Assert.Equal(0, Vector3.Distance(Vector3.UnitX, world.Get<LocalTransform>(glow).Forward), 1e-5f);
        Assert.Equal(
            (Vector3.UnitY, 1),
            (world.Get<LocalTransform>(glow).Position, world.Get<LocoViewSlotState>(hero).EnableState)
        );

        world.Buffer<ViewLocoSlot>(hero)[0].UseBoneTransform = true;
        world.Set(hero, new ActualSkinData { GradeEntity = body });
        world.System<CharacterLocoSlotBonePositionUpdateSystem>().UpdateNow();
        Assert.Equal(5.1f, world.WorldTransform(glow).Position.Y, 1e-5f);

        void Ask(Vector3 velocity)
        {
            world.Get<KinematicCharacterBody>(hero).RelativeVelocity = velocity;
            world
                .Buffer<SetEnableLocoSlotCommand>(hero)
                .Add(
                    new SetEnableLocoSlotCommand
                    {
                        SlotHash = new LocoViewSlot("glow").Hash,
                        Enable = true,
                        AlignWithCharacterVelocityVector = true,
                    }
                );
            world.System<CharacterLocoStateMachineSystem>().UpdateNow();
            world.System<AfterLocoStateMachineCommandBufferSystem>().UpdateNow();
            Assert.True(world.Buffer<SetEnableLocoSlotCommand>(hero).IsEmpty);
        }
    }

    [Theory]
    [InlineData(0, 0.1f, 1, 40)]
    [InlineData(1, 0.1f, 0.1f, 41)]
    [InlineData(5, 0.1f, 0.5f, 45)]
    [InlineData(10, 0.1f, 1, 50)]
    [InlineData(11, 0.1f, 0, 0)]
    [InlineData(5, 1, 1, 90)]
    public void A_late_command_is_guessed(int age, float share, float stick, float yaw)
    {
        world.Set(hero, new InputData(share));
        Run(20);
        var now = Now.Add(1);
        var commands = world.Buffer<Input>(hero);
        commands.Clear();
        commands.Put(
            new Input
            {
                Tick = now.Add(-age),
                Direction = Vector2.UnitY,
                LookYaw = 40,
                CameraPosition = new Vector3(0, 2, -3),
                Buttons = (int)Buttons.Jump,
            }
        );
        commands.Put(new Input { Tick = now.Add(-age - 3), LookYaw = 30 });
        Run();
        var input = world.Get<CurrentInput>(hero).Value;
        Assert.Equal((stick, yaw), (input.Direction.Y, input.LookYaw));
        Assert.Equal(age <= 10, input.GetButton(Buttons.Jump));
    }

    [Fact]
    public void The_own_player_is_never_guessed_and_a_lost_camera_replaced()
    {
        world.Add<OwnedLocally>(hero);
        Run(2);
        world
            .Buffer<Input>(hero)
            .Put(
                new Input
                {
                    Tick = Now,
                    Direction = Vector2.UnitY,
                    LookYaw = 77,
                    CameraPosition = new Vector3(0, 0, 13),
                }
            );
        Run();
        var control = world.Get<CharacterControl>(hero);
        Assert.Equal(
            (1, 77),
            (world.Get<CurrentInput>(hero).Value.Direction.Y, world.Get<CurrentInput>(hero).Value.LookYaw)
        );
        Assert.Equal((Vector3.UnitZ, 0), (control.MoveVector, control.LookYaw));
        var behind = control.CameraPosition - world.Get<LocalTransform>(hero).Position;
        Assert.True(behind is { Y: > 4, Z: < -4 }, $"{behind}");
    }

    [Fact]
    public void A_body_that_was_shown_stays_loaded()
    {
        var views = world.AddSystem<CharactersViewCacheSystem>();
        for (var i = 0; i < 2; i++)
        {
            var body = world.Create(new CharacterVisualBody());
            world.Add(body, new SceneTag(hero));
            world.Add(body, new SceneSection(Hash128.Of("pip")));
            world.Add(body, new TemplateRequest(TemplateReference.Of("pip")));
            world.Add(body, new TemplateResult(hero));
        }
        views.UpdateNow();
        views.UpdateNow();
        Assert.Equal(
            hero,
            world
                .Get<TemplateResult>(
                    Assert.Single(world.SingletonBuffer<CharacterViewCacheSingleton>().Span.ToArray()).CacheEntity
                )
                .Root
        );
    }
}
