/*
 * Runs state machines baked from short JSON texts in a world with real systems, and checks their
 * effects: a door's collider, taunts, slot entities and how late input is guessed. The constructor
 * builds one hero and one door in a fresh world for each test case, and Dispose tears it down. A
 * test writes commands or components, lets Run update the world tick by tick, then reads
 * components back. Commands carry the tick they are meant for, so Press has to come before the Run
 * that should use them. Two tests also call systems or ProcessTaunt directly, without a whole
 * tick.
 */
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

/// <summary>Tests the machines of a hero and of a level object in a world with all systems of a match.</summary>
public sealed class MachineSystemTests : IDisposable
{
    /// <summary>
    /// Static because xUnit builds a new instance of the class for each case: the content is read
    /// once and shared, so a test must not change it.
    /// </summary>
    static readonly MatchContent Content = new(ContentFolder.Find());

    /// <summary>
    /// Compared as prefixes of a namespace, so systems in nested namespaces are picked as well.
    /// </summary>
    static readonly string[] Rooms =
    [
        "Pexa.Common.Gameplay.Character",
        "Pexa.Common.Character.Taunts",
        "Pexa.Common.Input",
    ];

    /// <summary>
    /// An error inside a system is rethrown with the system's name and its cause, so that the test
    /// fails in the tick where it happened.
    /// </summary>
    readonly World _world = new("LocalWorld")
    {
        OnError = (system, error) => throw new InvalidOperationException($"{system}: {error}", error),
    };
    readonly Entity _hero,
        _door,
        _solid;

    public MachineSystemTests()
    {
        Content.Combat.AddTo(_world);
        Content.Taunts.AddTo(_world);
        Content.Items.AddTo(_world);
        _world.Create(new PhysicsStep());
        _world.Create(new BotsEnabled());
        // A system is taken if its namespace begins with Engine or with one of Rooms. Command
        // buffer systems and types nested in WorldContext get in whatever their namespace is;
        // without the former, changes queued by the machines would not be played back.
        _world.AddSystems(
            World
                .FindSystems(WorldKind.Local, typeof(World).Assembly, typeof(MatchContent).Assembly)
                .Where(type =>
                    type.Namespace is { } room && (room.StartsWith("Engine") || Rooms.Any(room.StartsWith))
                    || type.IsSubclassOf(typeof(CommandBufferSystem))
                    || type.DeclaringType == typeof(WorldContext)
                )
        );
        _ = new LocalTicks(_world);
        // One update is a sixtieth of a second, and the tick counts in the tests rest on that: the
        // door's 0.05 s are three ticks.
        _world.Time = new WorldTime(0, 1 / 60f);

        // Taunt has no transition on time, so the machine stays there until the hero moves,
        // however long the clip is.
        _hero = Character(
            """
            { DefaultState: "Stand", Slots: ["Glow"], States: {
                Stand: { Transitions: [{ To: "Taunt", Conditions: ["Input_TauntSelected"] }] },
                Taunt: { Features: { PlayCustomization: true }, Transitions: [{ To: "Stand", Conditions: ["Input_Move"] }] } } }
            """
        );

        // The solid part of the door is an entity of its own. The slot, the compound child and the
        // key buffer below must all point to it, or disabling the slot would not reach the
        // collider.
        _solid = _world.Create(LocalTransform.Identity);
        _door = _world.Create(LocalTransform.Identity);
        _world.Add(
            _door,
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
        _world.AddBuffer<ContinuesLocoConditionData>(_door);
        _world
            .AddBuffer<ViewLocoSlot>(_door)
            .Add(
                new ViewLocoSlot
                {
                    Hash = new LocoViewSlot("Door").Hash,
                    Value = _solid,
                    Type = SlotType.Collider,
                }
            );
        _world.Add<LocoViewSlotState>(_door);
        _world.Add(
            _door,
            new PhysicsCollider(
                Collider.Compound(
                    new CompoundChild(
                        Collider.Sphere(new SphereGeometry(Vector3.Zero, 1)),
                        RigidTransform.Identity,
                        _solid
                    )
                )
            )
        );
        // Child 0 is the sphere, the only child of the compound above; the pair leads from its key
        // back to the entity.
        _world.AddBuffer<ColliderKeyEntityPair>(_door).Add(new ColliderKeyEntityPair(ColliderKey.Child(0), _solid));
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The machine is baked from the text itself; hero.json is only the name under which mistakes
    /// in it are reported.
    /// </summary>
    Entity Character(string machine)
    {
        var character = _world.Create();
        new CharacterBlueprint().AddTo(
            _world,
            character,
            LocalTransform.Identity,
            Content.Machines.Bake(machine, "hero.json")
        );
        return character;
    }

    /// <summary>
    /// The tick of the last update. The next update works on the one after it.
    /// </summary>
    NetworkTick Now => _world.Singleton<NetworkTime>().ServerTick;

    string State(Entity entity) => _world.Get<LocoStateMachineComponent>(entity).CurrentStateName;

    /// <summary>
    /// A count of zero or less updates nothing.
    /// </summary>
    void Run(int ticks = 1)
    {
        while (ticks-- > 0)
            _world.Update();
    }

    /// <summary>
    /// Overwrites the command's tick with the one that the next Run processes first.
    /// </summary>
    void Press(Input input) => _world.Buffer<Input>(_hero).Put(input with { Tick = Now.Add(1) });

    [Fact]
    public void A_door_opens_and_no_longer_collides()
    {
        var shared = _world.Get<PhysicsCollider>(_door).Value!;
        // Two ticks are 0.033 s, still short of the 0.05 s that open the door; the six ticks
        // reached below are 0.1 s.
        Run(2);
        Assert.Null(_world.System<LocoStateMachineSystem>().WaitingFor);
        Assert.Null(_world.System<CharacterLocoStateMachineSystem>().WaitingFor);
        Assert.Equal(("Shut", false, true), (State(_door), _world.Has<Disabled>(_solid), Collides()));
        Run(4);
        Assert.Equal(("Open", true, false), (State(_door), _world.Has<Disabled>(_solid), Collides()));
        // The collider fetched before the first tick still collides. So the door must get a
        // changed collider of its own, and whoever shares the old one is not affected.
        Assert.Equal(CollisionResponse.Collide, shared.Part(ColliderKey.Child(0)).Material.CollisionResponse);

        bool Collides() => _world.Get<PhysicsCollider>(_door).Value!.Part(ColliderKey.Child(0)).Material.IsSolid;
    }

    [Fact]
    public void A_taunt_is_picked_on_the_wheel_and_loops_until_the_hero_moves()
    {
        Run(2);
        var player = _world.Create(new PlayerTag());
        // Index and Id agree in both entries, which is why slot 1 leads to TauntID 1 below.
        _world.AddBuffer<WheelSlot>(player).CopyFrom([new WheelSlot { Id = 0 }, new WheelSlot { Id = 1 }]);
        _world.Set(_hero, new PlayerLink { PlayerEntity = player });
        // Slot -1 goes first, so that slot 1 then arrives as a change of the input.
        Press(new Input { TauntSlot = -1 });
        Run();
        Press(new Input { TauntSlot = 1 });
        Run();
        ref var taunt = ref _world.Get<CharacterTauntData>(_hero);
        Assert.Equal(("Taunt", Now, 1, true), (State(_hero), taunt.StartTick, taunt.TauntID, taunt.TauntLooped));
        Assert.Equal(Hash128.Of("TauntDance"), _world.Get<OverrideAnimationState>(_hero).TauntSlot);

        var body = _world.Create();
        var states = new AnimatorState[] { new("Other", new Motion(0), []), new("Taunt_General", new Motion(0), []) };
        // The layer plays state 1, Taunt_General, at 1.01. Time counts passes of the clip, so this
        // is just past the end, where a looping taunt has to jump back.
        _world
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
            _world,
            skin,
            ref _world.Get<CharacterTauntData>(_hero),
            default,
            Now,
            60,
            _world.Singleton<TauntClipsData>(),
            AnimatorHash.Of("Taunt_General"),
            false
        );
        // The loop does not go back to zero but to 0.4 s of a clip of 2.4 s. The start tick moves
        // along to match: 0.4 s at 60 ticks a second are 24 ticks before now.
        Assert.Equal(0.4f / 2.4f, _world.Buffer<AnimatorLayer>(body)[0].State.Source.Time);
        Assert.Equal(Now.Add(-24), _world.Get<CharacterTauntData>(_hero).StartTick);
        var taunts = _world.Singleton<TauntClipsData>();
        // An ID without a clip, such as -1, gives false and a duration of 0 instead of an
        // exception.
        Assert.Equal((false, 0), (taunts.TryGetTauntClipDuration(-1, out var none), none));
        Assert.Equal((true, taunts.GetTauntDuration(0)), (taunts.TryGetTauntClipDuration(0, out var known), known));
        _world.Destroy(body);

        Press(new Input { Direction = Vector2.UnitY });
        Run();
        Assert.Equal("Stand", State(_hero));
        // The state changes in the tick of the input, while the taunt's start is only required to
        // be cleared by the end of the following tick.
        Run();
        Assert.False(_world.Get<CharacterTauntData>(_hero).StartTick.IsValid);
    }

    [Fact]
    public void Slots_face_the_way_the_hero_moves_and_follow_its_bones()
    {
        var glow = _world.Create(LocalTransform.At(Vector3.UnitY));
        _world.Add(glow, new Parent(_hero));
        var bone = _world.Create(LocalTransform.At(new Vector3(0, 5, 0)));
        _world.Add<LocalToWorld>(bone);
        var body = _world.Create();
        _world.AddBuffer<BoneElement>(body).Add(new BoneElement(bone, PexaHumanBodyBones.Hips));
        // Removes slots that are already there, so that Glow is entry 0, which the index further
        // down relies on.
        _world.Buffer<ViewLocoSlot>(_hero).Clear();
        _world
            .Buffer<ViewLocoSlot>(_hero)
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
        // A velocity straight up has no horizontal direction to face, so the rotation must stay as
        // it was.
        Ask(new Vector3(0, 9, 0));
        Assert.Equal(Quaternion.Identity, _world.Get<LocalTransform>(glow).Rotation);
        Ask(new Vector3(3, 0, 0));
        Assert.Equal(0, Vector3.Distance(Vector3.UnitX, _world.Get<LocalTransform>(glow).Forward), 1e-5f);
        Assert.Equal(
            (Vector3.UnitY, 1),
            (_world.Get<LocalTransform>(glow).Position, _world.Get<LocoViewSlotState>(_hero).EnableState)
        );

        _world.Buffer<ViewLocoSlot>(_hero)[0].UseBoneTransform = true;
        _world.Set(_hero, new ActualSkinData { GradeEntity = body });
        // The bone's height of 5 plus the offset of 0.1 gives 5.1, in place of the slot's own
        // height of 1 above the hero.
        _world.System<CharacterLocoSlotBonePositionUpdateSystem>().UpdateNow();
        Assert.Equal(5.1f, _world.WorldTransform(glow).Position.Y, 1e-5f);

        // Runs just the machine system and the playback of its commands, so no other system can
        // change the velocity in between. The slot is asked for as "glow" and found as "Glow",
        // since its hash ignores case. The buffer must end up empty, or the request would be
        // carried out again.
        void Ask(Vector3 velocity)
        {
            _world.Get<KinematicCharacterBody>(_hero).RelativeVelocity = velocity;
            _world
                .Buffer<SetEnableLocoSlotCommand>(_hero)
                .Add(
                    new SetEnableLocoSlotCommand
                    {
                        SlotHash = new LocoViewSlot("glow").Hash,
                        Enable = true,
                        AlignWithCharacterVelocityVector = true,
                    }
                );
            _world.System<CharacterLocoStateMachineSystem>().UpdateNow();
            _world.System<AfterLocoStateMachineCommandBufferSystem>().UpdateNow();
            Assert.True(_world.Buffer<SetEnableLocoSlotCommand>(_hero).IsEmpty);
        }
    }

    /// <summary>
    /// The expected yaw is 40 + 10 × age × share, where 10 is the turn between the last two
    /// commands: age 5 with share 0.1 gives 45, with share 1 it gives 90. The stick is age × share,
    /// at most 1, but untouched at age 0. Beyond an age of 10 ticks the command is dropped, and
    /// stick, yaw and buttons are zero.
    /// </summary>
    [Theory]
    [InlineData(0, 0.1f, 1, 40)]
    [InlineData(1, 0.1f, 0.1f, 41)]
    [InlineData(5, 0.1f, 0.5f, 45)]
    [InlineData(10, 0.1f, 1, 50)]
    [InlineData(11, 0.1f, 0, 0)]
    [InlineData(5, 1, 1, 90)]
    public void A_late_command_is_guessed(int age, float share, float stick, float yaw)
    {
        _world.Set(_hero, new InputData(share));
        // The oldest command used lies 14 ticks back (11 + 3), which these 20 ticks cover.
        Run(20);
        var now = Now.Add(1);
        var commands = _world.Buffer<Input>(_hero);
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
        // Three ticks and 10 degrees before the other command. The turn is taken per pair of
        // commands and not divided by the three ticks.
        commands.Put(new Input { Tick = now.Add(-age - 3), LookYaw = 30 });
        Run();
        var input = _world.Get<CurrentInput>(_hero).Value;
        Assert.Equal((stick, yaw), (input.Direction.Y, input.LookYaw));
        Assert.Equal(age <= 10, input.GetButton(Buttons.Jump));
    }

    [Fact]
    public void The_own_player_is_never_guessed_and_a_lost_camera_replaced()
    {
        _world.Add<OwnedLocally>(_hero);
        Run(2);
        // Stamped with the tick that has already run, so the command is one tick old in the next
        // one. For a hero owned elsewhere that would scale the stick; here it stays 1.
        _world
            .Buffer<Input>(_hero)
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
        var control = _world.Get<CharacterControl>(_hero);
        Assert.Equal(
            (1, 77),
            (_world.Get<CurrentInput>(_hero).Value.Direction.Y, _world.Get<CurrentInput>(_hero).Value.LookYaw)
        );
        // The stored input keeps its yaw of 77, but the control gets yaw 0 along with a new camera
        // above and behind the hero. With yaw 0 a stick pushed forward means +Z.
        Assert.Equal((Vector3.UnitZ, 0), (control.MoveVector, control.LookYaw));
        var behind = control.CameraPosition - _world.Get<LocalTransform>(_hero).Position;
        Assert.True(behind is { Y: > 4, Z: < -4 }, $"{behind}");
    }
}
