/*
 * Runs single machine actions on a hero and reads the result from its components or from the
 * requests that they leave in the world. Most tests set up some components and call Do, which
 * bakes a small machine around the given actions, puts it on the hero and runs one tick. Hero then
 * gives access to the components of the hero, and Made to a request that was created. World, rules
 * and context last for a whole test, so a second Do works on what the first one left behind.
 */
using System.Numerics;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Engine.Physics;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Character.DeathInfo;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.Combat;
using Pexa.Common.Combat.Shake.Components;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Conditions;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Common.Match;
using Pexa.Common.MovingPlatform;
using Pexa.Common.Player;
using Pexa.Common.Utils;
using Pexa.Generated;
using Input = Pexa.Common.Input.Input;

namespace Pexa.Tests;

/// <summary>Tests the actions of machines: a real character, created as in a match, enters a state with some actions at
/// tick 600, with 60 ticks a second.</summary>
public class MachineActionTests
{
    /// <summary>
    /// The clock stands still at this tick, so expected times are written as Now plus seconds times
    /// 60.
    /// </summary>
    static readonly NetworkTick Now = new(600);
    /// <summary>
    /// Read once and shared by all tests of the class, since only the world is made anew for each.
    /// </summary>
    static readonly MatchContent Content = new(ContentFolder.Find());

    readonly World _world = new("test");
    /// <summary>
    /// The thing is the entity that slot S of the machine points to.
    /// </summary>
    readonly Entity _hero,
        _thing;
    /// <summary>
    /// This and the context are handed on by reference, so neither can be read-only.
    /// </summary>
    Singletons _rules;
    WorldContext _context = new()
    {
        CurrentTick = Now,
        DT = 1 / 60f,
        SimulationTickRate = 60,
        NT = new NetworkTime { Flags = NetworkTimeFlags.FirstTimeFullyPredicting },
    };

    public MachineActionTests()
    {
        Content.Combat.AddTo(_world);
        Content.Taunts.AddTo(_world);
        Content.Items.AddTo(_world);
        // Comes after the content, because it is made from what the world holds.
        _rules = Singletons.Of(_world);
        // Takes the place of a level: laid items are entered in its buffer, where the item test
        // looks for them.
        _rules.LevelEntity = _world.Create(new WithCleanUpBuffer());
        _hero = _world.Create();
        // The hero stands at x 10 and is turned by 90 degrees, so its own ahead is the x axis of
        // the world. Expected places and velocities below follow from that.
        new CharacterBlueprint().AddTo(
            _world,
            _hero,
            new LocalTransform(new Vector3(10, 0, 0), Quaternion.CreateFromYawPitchRoll(MathF.PI / 2, 0, 0)),
            Content.Machines["character"]
        );
        _thing = _world.Create(new HitmarkSource());
    }

    /// <summary>
    /// Returns a reference, so a test can also assign to it and change the component in the world.
    /// </summary>
    ref T Hero<T>()
        where T : IComponent => ref _world.Get<T>(_hero);

    /// <summary>
    /// Relies on there being a single entity with this component. A test that makes the same
    /// request twice has to destroy the first.
    /// </summary>
    T Made<T>()
        where T : IComponent => _world.Singleton<T>();

    /// <summary>
    /// Takes the actions as the inside of a JSON list, the type that the slot S shall have, and the
    /// names of the variables and timers to log. The machine starts with V at 8 and W at 2.
    /// </summary>
    void Do(string actions, SlotType slot = SlotType.None, string logged = "")
    {
        // Unused comes first so that S has index 1. Its bit in a mask is therefore 2, which the
        // slot test expects.
        var machine = Content.Machines.Bake(
            $$"""
            { DefaultState: "A", Logged: [{{logged}}], Timers: ["T"], Variables: { V: 8, W: 2 }, Slots: ["Unused", "S"], States: { A: { Actions: [{{actions}}] } } }
            """,
            "test.json"
        );
        // A new component makes the hero enter state A again, so the actions run at each call and
        // not only at the first.
        _world.Set(_hero, new LocoStateMachineComponent(machine));
        // The slot is found by the hash of its name. The machine writes S and the hero s, so case
        // must not matter.
        _world
            .Buffer<ViewLocoSlot>(_hero)
            .CopyFrom([
                new ViewLocoSlot
                {
                    Hash = new LocoViewSlot("s").Hash,
                    Value = _thing,
                    Type = slot,
                },
            ]);
        // Actions record new entities here instead of making them while the query runs. They are
        // in the world only after the playback at the end.
        using var commands = _world.NewCommands();
        foreach (var row in _world.Query<CharacterTag>())
            LocoStateMachineExecutor.Tick(
                row,
                new StateMachineContext
                {
                    WorldContext = ref _context,
                    Singletons = ref _rules,
                    CommandBuffer = commands,
                    TargetEntity = _hero,
                    Slots = row.Buffer<ViewLocoSlot>(),
                }
            );
        commands.Playback();
    }

    /// <summary>
    /// An operand in quotes names a variable and a bare one is a number: VarAdd with 'W' gives 8 +
    /// 2 = 10. Division by 0 leaves the 8 as it is.
    /// </summary>
    [Theory]
    [InlineData("VarSet", "3", 3)]
    [InlineData("VarAdd", "'W'", 10)]
    [InlineData("VarAdd", "'V'", 16)]
    [InlineData("VarSub", "3", 5)]
    [InlineData("VarMul", "'W'", 16)]
    [InlineData("VarDiv", "'W'", 4)]
    [InlineData("VarDiv", "0", 8)]
    [InlineData("VarInc", null, 9)]
    [InlineData("VarDec", null, 7)]
    [InlineData("VarReset", null, 8)]
    public void Change_variables(string action, string? operand, float result)
    {
        // Without an operand the action takes the short form, which is only the name of the
        // variable.
        Do(operand == null ? $"{{ {action}: 'V' }}" : $"{{ {action}: {{ Var: 'V', Value: {operand} }} }}");
        Assert.Equal(result, _world.Buffer<VarSlot>(_hero)[0].Value);
    }

    [Fact]
    public void Start_and_stop_timers()
    {
        Do("{ TimerStart: { Timer: 'T', Value: 0.25 } }");
        // The timer is expected to hold 14 ticks for a quarter of a second, one less than 0.25
        // times 60.
        Assert.Equal(
            (Now, 14),
            (_world.Buffer<TimerSlot>(_hero)[0].StartTime, _world.Buffer<TimerSlot>(_hero)[0].Duration)
        );
        Do("{ TimerReset: 'T' }");
        // A start tick that is not valid marks a timer that is not running.
        Assert.False(_world.Buffer<TimerSlot>(_hero)[0].StartTime.IsValid);
    }

    [Fact]
    public void Are_logged_where_the_machine_asks_for_it()
    {
        var lines = new List<string>();
        void Listen(LogLine line) => lines.Add(line.Message);
        // The log is shared by the whole process, so the listener has to go again even if the
        // action throws; otherwise lines of later tests would still reach this list.
        Log.Written += Listen;
        try
        {
            // V goes from 8 to 16, 15 and back to 8. W changes too but is not in the logged list,
            // so no line may tell of it. The list says 'v' in lower case and still finds V.
            Do(
                "{ VarMul: { Var: 'V', Value: 'W' } }, { VarInc: 'W' }, { VarDec: 'V' }, { VarReset: 'V' }, { TimerStart: { Timer: 'T', Value: 1 } }",
                logged: "'v', 'T'"
            );
        }
        finally
        {
            Log.Written -= Listen;
        }
        // Keeps the lines that name this hero and compares only the text after the name.
        Assert.Equal(
            [
                "Var V changed by VarMulActionHandler (2), new value: 16",
                "Var V changed by VarDecActionHandler (-1), new value: 15",
                "Var V reset to default value: 8",
                "Timer T changed by TimerStartActionHandler",
            ],
            lines.Where(line => line.Contains($"{_hero}")).Select(line => line.Split($"{_hero} ")[1])
        );
    }

    [Fact]
    public void Change_the_character()
    {
        // Fills the buffers and the other values first, so that the resets below have something to
        // clear.
        Hero<GeneralInputComponent>() = Hero<GeneralInputComponent>() with
        {
            BufferedJumpStartTick = Now,
            BufferedAttackStartTick = Now,
            BufferedCrouchStartTick = Now,
        };
        Hero<HitReactionComponent>() = new HitReactionComponent { HitReactionFinishTick = Now, FromTeammate = true };
        Hero<CharacterBodyRotationComponent>().TurnAngle = 9;
        Hero<HeatComponent>().Heat = 8;
        Do(
            """
            { AddVelocity: { Velocity: [0, 2, 3] } }, "ResetJumpInputBuffer", "ResetAttackInputBuffer", "ResetCrouchInputBuffer", "ResetHitReactionData",
            "DropTurnAngle", { AddHeat: { HeatValueChangeFromAction: 5, MaxHeatFromAction: 10 } }, { SetPlayerHealth: 0.5 }, { ColorFill: { PresetId: "Hot" } },
            { OverrideDeathCard: { Index: 3, TimeWindow: 2 } }, { TargetSelectionPause: { PauseDelay: 0.5, PauseDuration: 1 } },
            "DecreasePickupExpireTimer", "DecreasePickupExpireCharges", "DecreasePickupExpireCharges", "PickUpDrop"
            """
        );
        // The velocity [0, 2, 3] is meant from the view of the hero, so its 3 ahead becomes x. The
        // turn is not exact in floats, hence a distance and not equality.
        Assert.Equal(
            0,
            Vector3.Distance(new Vector3(3, 2, 0), Hero<ExternalMovementDataComponent>().ExternalVelocity),
            1e-5f
        );
        var input = Hero<GeneralInputComponent>();
        Assert.False(
            input.BufferedJumpStartTick.IsValid
                || input.BufferedAttackStartTick.IsValid
                || input.BufferedCrouchStartTick.IsValid
        );
        Assert.False(Hero<HitReactionComponent>().HitReactionFinishTick.IsValid);
        // Heat would be 8 + 5 = 13 but stops at the given maximum of 10.
        Assert.Equal(
            (0, 10, 0.5f),
            (Hero<CharacterBodyRotationComponent>().TurnAngle, Hero<HeatComponent>().Heat, Hero<Health>().Hp)
        );
        Assert.Equal(Now, Hero<ColorFillComponent>().StartTick);
        Assert.Equal(new DeathInfoOverride { Index = 3, Tick = Now.Add(120) }, Hero<DeathInfoOverride>());
        // The delay of 0.5 seconds gives 30 ticks, and the pause of 1 second is added to it: 30 +
        // 60 = 90.
        Assert.Equal((Now.Add(30), Now.Add(90)), (Hero<SelectedTarget>().PauseBegin, Hero<SelectedTarget>().PauseEnd));
        // The actions only count up what shall be taken off, one for the timer and two for the
        // charges. As the whole value is compared, its other fields must have stayed at their
        // defaults.
        Assert.Equal(
            new ItemConsumableData
            {
                TicksCount = 1,
                ChargesCount = 2,
                NeedDropFromSMAction = true,
            },
            Hero<ItemConsumableData>()
        );

        Do(
            "{ AddHeat: { HeatValueChangeFromAction: -20, MaxHeatFromAction: 10 } }, { TargetSelectionPause: { PauseDelay: 1, PauseDuration: 0 } }"
        );
        // Heat stops at 0 and does not go to -10. A pause of duration 0 has no end, which is told
        // by an invalid tick.
        Assert.Equal((0, NetworkTick.Invalid), (Hero<HeatComponent>().Heat, Hero<SelectedTarget>().PauseEnd));
    }

    [Fact]
    public void Switch_collisions_of_this_character_alone()
    {
        // Keeps hold of the collider that the hero begins with. Switching must give the hero
        // another one and leave the filter of this one alone, or all who share it would lose their
        // collisions.
        var shared = Hero<PhysicsCollider>().Value!;
        var usual = shared.Filter;
        Do("\"DisableCollisions\"");
        Assert.Equal((CollisionFilter.Zero, usual), (Hero<PhysicsCollider>().Value!.Filter, shared.Filter));
        Do("\"EnableCollisions\"");
        Assert.Equal(usual, Hero<PhysicsCollider>().Value!.Filter);
    }

    [Fact]
    public void Hit_boxes_get_their_own_filter_back_with_the_collisions()
    {
        var info = Hero<ColliderInfo>();
        var fighter = _world.Create();
        // Makes a collider of several parts that have filters of their own. Writing one common
        // filter back would be wrong for them, so each has to return to its own value.
        FighterParts.AddTo(_world, fighter, info.Collider, info.CharacterCollisionFilter, null);
        Hero<PhysicsCollider>() = _world.Get<PhysicsCollider>(fighter);
        var usual = Filters();
        Do("\"DisableCollisions\", \"EnableCollisions\"");
        Assert.Equal(usual, Filters());

        // Reads the collider of the hero anew at each call, since the actions may have replaced
        // it.
        CollisionFilter[] Filters() =>
            [.. Hero<PhysicsCollider>().Value!.Children.ToArray().Select(part => part.Collider.Filter)];
    }

    [Fact]
    public void Shake_and_show_effects()
    {
        Do(
            "{ Shake: { Hash: 'Heavy', ActionHandlerDelay: 0.1 } }, { EffectSpawn: { PresetId: 'Puff', PositionOffset: [0, 1, 2], AsChild: true } }"
        );
        // The delay of 0.1 seconds is 6 ticks, and it holds for the camera as well as for the
        // body.
        Assert.Equal(Now.Add(6), Hero<CharacterShakeComponent>().BeginTick);
        Assert.Equal(
            (Now.Add(6), new Vector3(10, 0, 0)),
            (Hero<CharacterCameraShakeComponent>().BeginTick, Hero<CharacterCameraShakeComponent>().EpicenterPosition)
        );
        var effect = Made<ImpactEffectCreateRequest>();
        Assert.Equal(
            (_hero, Now, Hash128.Of("Puff"), true),
            (effect.Target, effect.Start, effect.EffectPresetId, effect.SpawnEffectsAsChild)
        );
        // The offset [0, 1, 2] turns with the hero: 2 ahead leads from x 10 to x 12, and 1 up
        // stays up.
        Assert.Equal(0, Vector3.Distance(new Vector3(12, 1, 0), effect.Position), 1e-5f);

        // Cleared first, since the tick of the shake above would otherwise still be there. A name
        // without a preset must start nothing.
        Hero<CharacterShakeComponent>() = default;
        Do("{ Shake: { Hash: 'Nothing' } }");
        Assert.False(Hero<CharacterShakeComponent>().BeginTick.IsValid);
    }

    [Fact]
    public void Use_what_is_in_the_slots()
    {
        ref var state = ref Hero<LocoViewSlotState>();
        // The slot has no type here, so the second action passes it over and the bit set by the
        // first one stays. With the type Collider the same action clears it.
        Do("{ Slots_EnableEntity: 'S' }, { Slots_DisableCollisions: 'S' }");
        Assert.Equal(2, Hero<LocoViewSlotState>().EnableState);
        Do("{ Slots_DisableCollisions: 'S' }", SlotType.Collider);
        Assert.Equal(0, Hero<LocoViewSlotState>().EnableState);
        Do("{ Slots_EnableCollisions: 'S' }", SlotType.Collider);
        Assert.Equal(2, Hero<LocoViewSlotState>().EnableState);
        Do("{ Slots_DisableEntity: 'S' }");
        Assert.Equal(0, Hero<LocoViewSlotState>().EnableState);

        Do("{ Slots_DispenserEnable: 'S' }", SlotType.Visual);
        // A slot of another type makes no request at all.
        Assert.True(_world.Query<DispenserEnableRequest>().IsEmpty);
        // Types are flags, so one slot can serve all three actions at once.
        Do(
            "{ Slots_DispenserEnable: 'S' }, { Slots_MovingPlatformStop: 'S' }, { SpawnItemFromQueue: 'S' }",
            SlotType.Dispenser | SlotType.MovingPlatform | SlotType.DispenserManager
        );
        Assert.Equal(new DispenserEnableRequest { IsEnabled = true, Entity = _thing }, Made<DispenserEnableRequest>());
        Assert.Equal(
            new MovingPlatformPauseRequest { Target = _thing, Pause = true },
            Made<MovingPlatformPauseRequest>()
        );
        Assert.Equal(_thing, Made<SpawnFromQueueRequest>().Manager);

        Do("{ Slots_MovingPlatformSetWaypoint: { Data: { Slot: 'S', WaypointIndex: 2 }, Speed: 3 } }");
        Assert.Equal(
            new MovingPlatformForceMovementRequest
            {
                TargetEntity = _thing,
                WaipointIndex = 2,
                Speed = 3,
            },
            Made<MovingPlatformForceMovementRequest>()
        );
        // The next action makes a request of the same kind, and Made must find only that one.
        _world.Query<MovingPlatformForceMovementRequest>().DestroyAll();
        Do("{ Slots_MovingPlatfromReset: { Slot: 'S', WaypointIndex: 2 } }");
        // A reset is the same request as a move but jumps to the waypoint, and so it carries no
        // speed.
        Assert.Equal(
            new MovingPlatformForceMovementRequest
            {
                Teleport = true,
                TargetEntity = _thing,
                WaipointIndex = 2,
            },
            Made<MovingPlatformForceMovementRequest>()
        );

        // The update copies the last hit from the hero to the thing in the slot, and the reset
        // empties it there.
        Hero<HitmarkSource>() = new HitmarkSource { LastHitCharacter = _hero, LastHitTick = Now };
        Do("{ Slot_HitMark_Update: 'S' }", SlotType.SpecialObject);
        Assert.Equal(_hero, _world.Get<HitmarkSource>(_thing).LastHitCharacter);
        Do("{ Slot_HitMark_Reset: 'S' }", SlotType.SpecialObject);
        Assert.Equal(default, _world.Get<HitmarkSource>(_thing));
        // Without the component the update must pass over the thing and must not add it.
        _world.Remove<HitmarkSource>(_thing);
        Do(
            "{ Slot_HitMark_Update: 'S' }, { Slots_MovingPlatformStart: 'S' }",
            SlotType.SpecialObject | SlotType.MovingPlatform
        );
        Assert.False(_world.Has<HitmarkSource>(_thing));
    }

    [Fact]
    public void Lay_an_item()
    {
        Do("{ SpawnItem: 'Mallet' }");
        var items = _world.Query().All<ItemDispenserState>().Build();
        Assert.Equal(1, items.Count);
        var state = _world.Get<ItemDispenserState>(items.First);
        // The item goes away once it is picked up, and if nobody comes, at a tick later than now.
        Assert.True(
            state is { DestroyAfterPick: true, SkinId: -1, CurrentItem.EnumValue: > 0 }
                && state.DelayedTimeOfDestroy.IsNewerThan(Now)
        );
        // More than half a unit along x, which is ahead of the hero, so the item does not lie at
        // its feet.
        Assert.True(_world.Get<LocalTransform>(items.First).Position.X > 10.5f);
        Assert.Equal(items.First, _world.Buffer<CleanUpBuffer>(_rules.LevelEntity)[0].Entity);
    }

    [Fact]
    public void All_that_has_a_meaning_has_a_handler()
    {
        // Names that share a value come back from GetValues more than once, so they are reduced to
        // distinct values first. Whoever adds or removes a handler has to change these counts as
        // well.
        Assert.Equal(94, Enum.GetValues<ConditionType>().Distinct().Count(LocoStateMachineExecutor.HasHandler));
        Assert.Equal(42, Enum.GetValues<ActionMode>().Count(LocoStateMachineExecutor.HasHandler));
    }
}
