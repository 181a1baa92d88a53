/*
 * Proves each condition through a real machine rather than by calling its code. A test puts
 * components on one entity with Is, or buffers with Has, and both hand their condition strings to
 * Check. Check bakes a two-state machine around every string, ticks the executor once and reads
 * from the resulting state whether the transition was taken. Whatever a call adds stays on the
 * entity for the rest of that test, so later calls build on earlier ones and their order matters.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Physics;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.CollisionHitData;
using Pexa.Common.Combat.FrameData;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Conditions.MovingPlatform;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Generated;
using Input = Pexa.Common.Input.Input;

namespace Pexa.Tests;

/// <summary>Tests the conditions of machines. Each row has the components of an entity at tick 600, with 60 ticks a
/// second, and conditions as machines write them. Those after a '!' must fail, all others must hold.</summary>
public class MachineConditionTests
{
    /// <summary>
    /// Infinite distance, which has to satisfy every "greater than" limit.
    /// </summary>
    const float Far = float.PositiveInfinity;
    /// <summary>
    /// Far enough from zero that Ago can go back 90 ticks and still give a positive tick.
    /// </summary>
    static readonly NetworkTick Now = new(600);
    /// <summary>
    /// Static, so the content folder and enum names are read once for the class, while machines are
    /// baked anew for each condition.
    /// </summary>
    static readonly MachineLibrary Library = new(ContentFolder.Find(), EnumNamesBlob.Read(ContentFolder.Find()));

    /// <summary>
    /// xUnit creates the class anew for every test and every theory row, so components never leak
    /// from one test to another.
    /// </summary>
    readonly World _world = new("test");
    readonly Entity _entity;
    /// <summary>
    /// Not readonly, because Check passes it by ref and the obstacle test sets its PhysicsWorld. DT
    /// and SimulationTickRate must agree: at 60 ticks a second, 30 ticks are 0.5 seconds.
    /// </summary>
    WorldContext _context = new()
    {
        CurrentTick = Now,
        DT = 1 / 60f,
        SimulationTickRate = 60,
    };

    public MachineConditionTests() => _entity = _world.Create();

    /// <summary>
    /// A negative argument gives a future tick: Ago(-1) is 601.
    /// </summary>
    static NetworkTick Ago(int ticks) => Now.Add(-ticks);

    /// <summary>
    /// Sets one component and then checks. Calling it again with the same T is meant to replace the
    /// earlier value, and calling it without conditions only prepares the entity for the next call.
    /// </summary>
    void Is<T>(T component, params string[] conditions)
        where T : IComponent
    {
        _world.Add(_entity, component);
        Check(conditions);
    }

    /// <summary>
    /// The counterpart of Is for buffers. Element order matters, since timers and variables are
    /// matched to their slots by position and some conditions look at the first element only.
    /// </summary>
    void Has<T>(T[] elements, params string[] conditions)
        where T : IBufferElement
    {
        _world.AddBuffer<T>(_entity).CopyFrom(elements);
        Check(conditions);
    }

    /// <summary>
    /// Runs each condition as the sole transition from A to B. B has no transitions, so after one
    /// tick the state is 2 if the condition held and 1 if it failed.
    /// </summary>
    void Check(params string[] conditions)
    {
        foreach (var text in conditions)
        {
            // Only the leading '!' belongs to the test. The word "not" is part of the machine's
            // own syntax and stays, so "!not X" says that the negated condition must fail.
            var condition = text.TrimStart('!');
            // With two dollar signs only double braces are filled in, so the single braces of the
            // machine text stay literal. Every name used as an argument in a condition (T, V, W,
            // Lift, Door) has to be declared here.
            var machine = Library.Bake(
                $$"""
                {
                  DefaultState: "A", Timers: ["T"], Variables: { V: 3, W: 5 }, Slots: ["Lift", "Door"],
                  States: { A: { Transitions: [{ To: "B", Conditions: ["{{condition}}"] }] }, B: {} }
                }
                """,
                "test.json"
            );
            // Put on afresh for every condition, so a transition taken by the previous one has no
            // effect. Entry 30 ticks ago makes the time in state 0.5 seconds.
            _world.Add(
                _entity,
                new LocoStateMachineComponent(machine) { EntryTimeInState = Ago(30), CurrentState = 1 }
            );
            // Added once and then kept for later conditions, unlike the machine component.
            if (!_world.Has<ContinuesLocoConditionData>(_entity))
                _world.AddBuffer<ContinuesLocoConditionData>(_entity);
            // A local, because the context takes it by ref.
            var rules = new Singletons();
            foreach (var row in _world.Query<LocoStateMachineComponent>())
                LocoStateMachineExecutor.Tick(
                    row,
                    new StateMachineContext { WorldContext = ref _context, Singletons = ref rules }
                );
            // The text is the failure message and so names the condition that went wrong. It must
            // not be empty, as its first character is read.
            Assert.True(_world.Get<LocoStateMachineComponent>(_entity).CurrentState == (text[0] == '!' ? 1 : 2), text);
        }
    }

    [Fact]
    public void Of_time_timers_and_variables()
    {
        // The entity has nothing but the machine here, so Character_InJump shows what happens when
        // character components are absent: the condition fails.
        Check(
            "Timeline_OneFixedUpdate",
            "Timeline_TimeInState >= 0.5",
            "!Timeline_TimeInState > 0.51",
            "!Error",
            "!Character_InJump",
            "World_GameSettings"
        );
        // Started at tick 570 for 30 ticks, the timer ends exactly at 600. That already counts as
        // finished, and 0.5 seconds already count as elapsed.
        Has<TimerSlot>(
            [new TimerSlot { StartTime = Ago(30), Duration = 30 }],
            "Timer_Finished(T)",
            "!not Timer_Finished(T)",
            "Timer_Elapsed(T, 0.5)",
            "!Timer_Elapsed(T, 0.51)"
        );
        // This timer ended at 599. It stays finished, but Timer_Elapsed fails once the end has
        // passed, even for 0.1 of the 0.5 seconds since the start.
        Has<TimerSlot>(
            [new TimerSlot { StartTime = Ago(30), Duration = 29 }],
            "Timer_Finished(T)",
            "!Timer_Elapsed(T, 0.1)"
        );
        // A timer that was never started fails both Timer_Finished and its negation, so "not" does
        // more than flip the result.
        Has<TimerSlot>([new TimerSlot()], "!Timer_Finished(T)", "!not Timer_Finished(T)", "!Timer_Elapsed(T, 0)");
        // V holds 4 here although the machine declares 3, which proves that the buffer is compared
        // and not the declared value. The right side may be a number or another variable, such as
        // W with 5.
        Has<VarSlot>(
            [new VarSlot { Value = 4 }, new VarSlot { Value = 5 }],
            "Vars_Compare(V) = 4",
            "Vars_Compare(V) < W",
            "!Vars_Compare(V) > W",
            "!Vars_Compare(W) != 5"
        );
    }

    [Fact]
    public void Of_speed_and_landing()
    {
        // Horizontal speed is the length of (3, 4), which is 5. The magnitude is the root of 9 +
        // 400 + 16, about 20.62, hence the limits 20.6 and 20.7. Vertical speed keeps its sign.
        var body = new KinematicCharacterBody { RelativeVelocity = new Vector3(3, -20, 4), IsGrounded = true };
        Is(
            body,
            "Character_Grounded",
            "Character_VelocityHorizontal = 5",
            "!Character_VelocityHorizontal > 5",
            "Character_VelocityHorizontal > -4",
            "Character_VelocityVertical < -19",
            "Character_VelocityMagnitude > 20.6",
            "!Character_VelocityMagnitude > 20.7"
        );
        // Relies on the body above, which is grounded now and was not before. The first hit
        // decides: its fall of -7 reads as 7, while its sideways 9 and the second hit's 30 are
        // ignored.
        Has<CharacterHit>(
            [
                new CharacterHit { CharacterVelocityBeforeHit = new Vector3(9, -7, 0) },
                new CharacterHit { CharacterVelocityBeforeHit = new Vector3(0, -30, 0) },
            ],
            "Character_LandingSpeed = 7",
            "!Character_LandingSpeed > 7"
        );
        // The hits are still there, but a body that was already grounded has not landed, so even a
        // limit of 100 fails.
        Is(body with { WasGroundedBeforeCharacterUpdate = true }, "!Character_LandingSpeed < 100");
        Is(new LandPredictionComponent { ExpectedTimeToLand = 0.3f }, "Character_PredictedLandingTime < 0.4");
    }

    [Fact]
    public void Of_what_runs_its_course()
    {
        Is(new GetUpComponent { FinishedGettingUp = true }, "Character_GetUpFinish");
        Is(new WarpComponent { WarpCompleted = true }, "Character_WarpCompleted");
        Is(new CharacterTauntData { TauntLooped = true }, "Character_TauntIsLooped");
        // AttackHitEnemy is left false, so the second condition must fail although the component
        // is present.
        Is(
            new FrameDataComponent { FrameDataComplete = true },
            "Character_FrameDataCompleted",
            "!World_WasAttackHitEnemy"
        );
        var played = LayerState.At(3) with { Source = new PlayedState(3, 1, 0) };
        // Differs from played only in having a destination, which means that the layer is still
        // blending.
        var blending = played with { Destination = new PlayedState(4, 0, 0) };
        // Without any layers the loop counts as not complete. The type argument is needed because
        // an empty collection gives the compiler nothing to infer T from.
        Has<AnimatorControllerLayerProxy>([], "not Character_AnimationLoopIsComplete");
        // The same two layers appear in both orders to show that only the first one decides: the
        // blending layer does no harm in second place but fails the condition in first place.
        Has(
            [new AnimatorControllerLayerProxy { Rtd = played }, new AnimatorControllerLayerProxy { Rtd = blending }],
            "Character_AnimationLoopIsComplete"
        );
        Has(
            [new AnimatorControllerLayerProxy { Rtd = blending }, new AnimatorControllerLayerProxy { Rtd = played }],
            "!Character_AnimationLoopIsComplete"
        );
    }

    [Fact]
    public void Of_hits()
    {
        // A reaction that never happened has neither begun nor ended, yet its type still compares
        // as 0.
        Is(
            new HitReactionComponent(),
            "!Character_HitReactionFromEnemyBegin",
            "not Character_HitReactionEnd",
            "Character_HitReactionType = 0"
        );
        // Begins and finishes in the current tick, so both the begin and the end conditions hold
        // at once.
        var hit = new HitReactionComponent
        {
            HitReactionBeginTick = Now,
            HitReactionFinishTick = Now,
            HitReactionType = new HitReactionType(3),
            HitReactionFromAttackType = new AttackType(2),
            HitReactionFromAttackWithPriority = new AttackPriority(4),
        };
        Is(
            hit,
            "Character_HitReactionFromEnemyBegin",
            "!Character_HitReactionFromTeammateBegin",
            "Character_HitReactionEnd",
            "Character_HitReactionType = 3",
            "Character_HitReactionFromAttackType = 2",
            "Character_HitReactionFromAttackWithPriority >= 4"
        );
        // FromTeammate moves the begin from the enemy condition to the teammate one. Finishing at
        // tick 601 is still ahead, so the end fails.
        Is(
            hit with
            {
                FromTeammate = true,
                HitReactionFinishTick = Ago(-1),
            },
            "!Character_HitReactionFromEnemyBegin",
            "Character_HitReactionFromTeammateBegin",
            "!Character_HitReactionEnd"
        );
        // A begin tick in the future does not count as a begin.
        Is(hit with { HitReactionBeginTick = Ago(-1) }, "!Character_HitReactionFromEnemyBegin");
        // A stop that begins in this very tick is active but not yet playing. The next row began
        // one tick ago and still plays at its end tick.
        Is(
            new CharacterHitStopComponent { BeginTick = Now, EndTick = Ago(-5) },
            "Character_HitStopIsActive",
            "!Character_HitStopIsPlaying"
        );
        Is(new CharacterHitStopComponent { BeginTick = Ago(1), EndTick = Now }, "Character_HitStopIsPlaying");
        // Character_HorWallInputVelocity holds although this entity has no body, wall or input
        // component.
        Is(new HitmarkHolder { HitTick = Now }, "Character_HasHitInCurrentTick", "Character_HorWallInputVelocity");
        // Only the exact tick counts; a hit one tick old is already over.
        Is(new HitmarkHolder { HitTick = Ago(1) }, "!Character_HasHitInCurrentTick");
        Is(
            new CollisionHitData { LastMaxVelocity = 6, InKnockout = true },
            "Collision_HitSpeed > 5",
            "Collision_Knockout"
        );
    }

    [Fact]
    public void Of_the_players_input()
    {
        // No conditions, only setup: the jump buffered three ticks ago makes
        // Input_JumpButtonPressed hold below, although neither button set contains Jump.
        Is(new GeneralInputComponent { BufferedJumpStartTick = Ago(3) });
        // Covers the three cases of a button: Tap and Debug0 are new, Sprint is down in both ticks
        // and Slide was just let go. A new press counts as held in the same tick, while a held
        // button is not pressed again.
        Is(
            Pressing(Buttons.Tap | Buttons.Sprint | Buttons.Debug0, Buttons.Sprint | Buttons.Slide),
            "Input_TapPressed",
            "Input_LightAttack",
            "Input_TapHold",
            "Input_HeavyAttack",
            "!Input_TapReleased",
            "Input_JumpButtonPressed",
            "!Input_JumpButtonHold",
            "!Input_JumpButtonReleased",
            "!Input_SlideButtonPressed",
            "!Input_SlideButtonHold",
            "Input_SlideButtonReleased",
            "!Input_SprintButtonPressed",
            "Input_SprintButtonHold",
            "!Input_SprintButtonReleased",
            "Input_Debug0Pressed",
            "Input_Debug0Hold",
            "!Input_Debug0Released",
            "!Input_Move",
            "!Input_TauntSelected"
        );
        // Replaces the buffered jump by an attack and a crouch. Tap and Slide then count as
        // pressed without their buttons, but Tap is not held, and Jump, down in both ticks, is
        // held without being pressed.
        Is(new GeneralInputComponent { BufferedAttackStartTick = Ago(1), BufferedCrouchStartTick = Now });
        Is(
            Pressing(Buttons.Jump, Buttons.Jump),
            "Input_TapPressed",
            "!Input_TapHold",
            "Input_SlideButtonPressed",
            "!Input_JumpButtonPressed",
            "Input_JumpButtonHold"
        );
        // Even a direction of a millionth counts as movement. The taunt is selected because its
        // slot goes from -1 to 2; in the rows above, now and before have the same slot.
        Is(
            new CurrentInput
            {
                Value = new Input { Direction = new Vector2(0, 1e-6f), TauntSlot = 2 },
                PervInput = new Input { TauntSlot = -1 },
            },
            "Input_Move",
            "Input_TauntSelected"
        );

        static CurrentInput Pressing(Buttons now, Buttons before) =>
            new()
            {
                Value = new Input { Buttons = (int)now },
                PervInput = new Input { Buttons = (int)before },
            };
    }

    [Fact]
    public void Of_items_and_splines()
    {
        Is(new ItemHandCharacter(), "Items_ItemType = 0", "!Items_ItemExpired");
        // An item that disappears in the current tick has already expired, while the default item
        // above never does.
        Is(
            new ItemHandCharacter { Type = new ItemType(1), DisappearTime = Now },
            "Items_ItemType = 1",
            "Items_ItemType != 0",
            "Items_ItemExpired"
        );
        // After Reset there is no spline, so even a distance below 1000 fails, while the last
        // movement counts as at least 9.99 seconds ago.
        var spline = new SplineInfoComponent();
        spline.Reset();
        Is(
            spline,
            "!World_HasSplineOnNearDistance",
            "!World_NearestSplineDistance < 1000",
            "World_TimeSinceSplineMovementFinish >= 9.99",
            "!World_SplineMovementFinish"
        );
        // Movement ended 30 ticks ago, which is 0.5 seconds and so not above 0.51.
        Is(
            new SplineInfoComponent
            {
                Spline = _entity,
                DistanceToClosedSpline = 2,
                Type = new SplineType(1),
                OnSplineEdge = true,
                EndMovingTick = Ago(30),
            },
            "World_HasSplineOnNearDistance",
            "World_NearestSplineDistance < 3",
            "World_NearestSplineType = 1",
            "!World_TimeSinceSplineMovementFinish > 0.51",
            "World_SplineMovementFinish"
        );
    }

    [Fact]
    public void Of_ledges_and_walls()
    {
        // Each measure has its own number, so a condition that read the wrong field would fail.
        Is(
            new PullUpCheckerComponent
            {
                PullUpHeight = 1,
                DistanceToObstacle = 2,
                DistanceToFloorBreak = 3,
                FloorBreakHeight = 4,
                PullUpPossible = true,
            },
            "Character_PullUpHeight = 1",
            "Character_DistanceToObstacle = 2",
            "Character_DistanceToFloorBreak = 3",
            "Character_FloorBreakHeight = 4",
            "Character_PullUpIsPossible",
            "!Character_LedgeGrabIsPossible",
            "not Character_HasGetUpTransitionAfterFrameData"
        );
        Is(new PullUpComponent { PullUpCompleted = true }, "Character_PullUpCompleted");
        // DistanceToWall is zero here, but without a wall the distance condition fails whatever
        // the limit.
        Is(new WallCheckerComponent(), "!World_WallExist", "!World_WallDistance < 99");
        // The angle between input and normal serves two conditions, one under World and one under
        // ProcessedInput.
        Is(
            new WallCheckerComponent
            {
                WallExist = true,
                DistanceToWall = 1,
                AngleBetweenForwardAndNormal = 2,
                AngleBetweenInputAndNormal = 3,
                VerticalWallAngle = 90,
                HasPlaceForFeet = true,
            },
            "World_WallExist",
            "World_WallDistance = 1",
            "World_WallAngle = 2",
            "World_AngleBetweenInputAndNormal = 3",
            "ProcessedInput_MovementWallAngle = 3",
            "World_VerticalWallAngle = 90",
            "World_HasPlaceForFeet"
        );
        // The sign is dropped: -30 compares as 30.
        Is(new LocomotionComponent { DirDiffInputToVelocity = -30 }, "ProcessedInput_AbsDirDiffInputToVelocity = 30");
        // A run that was never started reads as zero seconds, not as a very long one.
        Is(new WallRunComponent(), "World_WallrunTimeEnd = 0");
        // 90 ticks are 1.5 seconds, checked from both sides.
        Is(
            new WallRunComponent { WallRunStartTime = Ago(90) },
            "World_WallrunTimeEnd > 1.49",
            "!World_WallrunTimeEnd > 1.51"
        );
        // The two normals, +Z and +X, are 90 degrees apart and the two sides are opposite. Limits
        // such as 89 leave room for rounding.
        var run = new WallRunCheckerComponent
        {
            ObstacleDistance = 1,
            WallBreakDistance = 2,
            HasWallOnSide = true,
            LastWallRunInfoUpdateTime = Ago(60),
            LastWallRunSide = Vector3.UnitX,
            ScannedWallRunSide = -Vector3.UnitX,
            LastWallNormal = Vector3.UnitZ,
            ScannedWallNormal = Vector3.UnitX,
        };
        Is(
            run,
            "World_WallObstacleDistance = 1",
            "World_WallBreakDistance = 2",
            "World_HasWallOnSide",
            "World_WallRunInfoUpdateTime > 0.99",
            "!World_WallRunSameSide",
            "World_WallRunWallNormalsAngle > 89",
            "World_WallRunSameWallNormalsAngle > 89"
        );
        // With equal sides the plain angle stays at 90, but the other one turns negative, so it
        // carries a sign that depends on the side.
        Is(
            run with
            {
                LastWallRunSide = -Vector3.UnitX,
            },
            "World_WallRunSameSide",
            "World_WallRunWallNormalsAngle > 89",
            "World_WallRunSameWallNormalsAngle < -89"
        );
        // Opposite normals give 180 degrees. Here the signed angle is negative although the sides
        // differ, so its sign does not follow from the sides alone.
        Is(
            run with
            {
                ScannedWallNormal = -Vector3.UnitZ,
            },
            "World_WallRunWallNormalsAngle > 179",
            "World_WallRunSameWallNormalsAngle < -179"
        );
    }

    [Fact]
    public void Of_the_ground_and_the_world()
    {
        Is(new DistanceToGroundComponent { DistanceToGround = Far }, "World_DistanceToGround > 3");
        Is(
            new CharacterGroundData { GroundAngle = 20, GroundSlopeInCharacterDirection = -15 },
            "World_GroundSlope = 20",
            "World_GroundSlopeInCharacterDirection < 0"
        );
        // Equality is not with the whole material value: 0b111 is 7, yet the condition holds for 5
        // and fails for 9.
        Is(
            new KinematicCharacterBody
            {
                GroundHit = new SurfaceHit { Material = new PhysicsMaterial(CollisionResponse.Collide, 0b111) },
            },
            "World_GroundMaterial = 5",
            "!World_GroundMaterial = 9",
            "World_GroundMaterial != 9"
        );
        // Health is over below 0.0001, not only at zero; exactly 0.0001 still counts as alive.
        Is(new Health { Hp = 0.00009f }, "World_HealthIsOver");
        Is(new Health { Hp = 0.0001f }, "!World_HealthIsOver");
        Is(new FrameDataComponent { AttackHitEnemy = true }, "World_WasAttackHitEnemy");
        Is(new RagDollConditionComponent { CollideWithRedObject = true }, "World_WasCollideWithRedObject");
        Is(new CharacterWallHitComponent { BiteIndex = 1 }, "not Character_CollidedAnotherCharacter");
        Is(new CharacterWallHitComponent(), "!not Character_CollidedAnotherCharacter");
    }

    [Fact]
    public void Of_platforms()
    {
        // Written in lower case on purpose of the match: the machine declares "Lift", so the hash
        // must not depend on case.
        var lift = new MovingPlatformSMProvider { SlotHash = new LocoViewSlot("lift").Hash, WaypointIndex = 3 };
        // No platform has the Door slot, so even the negated condition fails for it. The negated
        // index condition looks at the index alone: it fails for 3 although the platform reached
        // nothing in this frame.
        Has(
            [lift],
            "!MovingPlatform_WaypointReached(Lift)",
            "not MovingPlatform_WaypointReached(Lift)",
            "!not MovingPlatform_WaypointReached(Door)",
            "not MovingPlatform_WaypointReachedIndex(Lift, 4)",
            "!not MovingPlatform_WaypointReachedIndex(Lift, 3)",
            "!MovingPlatform_WaypointReachedIndex(Lift, 2)",
            "not MovingPlatform_IsWaiting(Lift)",
            "not MovingPlatform_IsStopped(Lift)",
            "!MovingPlatform_PathIsCompleted(Lift)"
        );
        // Without "not", the index condition needs both: a waypoint reached in this frame and the
        // same index.
        Has(
            [lift with { ReachInThisFrame = true, IsStoped = true }],
            "MovingPlatform_WaypointReached(Lift)",
            "MovingPlatform_WaypointReachedIndex(Lift, 3)",
            "!MovingPlatform_WaypointReachedIndex(Lift, 4)",
            "MovingPlatform_IsStopped(Lift)"
        );
        // Back at waypoint 0 the path counts as completed, unlike at waypoint 3 above.
        Has(
            [lift with { WaypointIndex = 0, IsWaiting = true }],
            "MovingPlatform_IsWaiting(Lift)",
            "MovingPlatform_PathIsCompleted(Lift)"
        );
        // An empty platform passes both the condition and its negation.
        Has(
            [lift with { IsEmpty = true }],
            "MovingPlatform_PathIsCompleted(Lift)",
            "not MovingPlatform_PathIsCompleted(Lift)"
        );
    }

    /// <summary>A hero two metres tall runs along +Z into a wall at 0.5 that reaches up to some height.</summary>
    [Theory]
    [InlineData(1.1f, 0, false, false, true)]
    [InlineData(0.2f, 0, false, false, false)]
    [InlineData(1.1f, 60, false, false, false)]
    [InlineData(1.1f, 0, true, false, false)]
    [InlineData(0.2f, 0, false, true, true)]
    public void Of_obstacles_at_half_height(float touchedAt, float angle, bool isCharacter, bool onlyAhead, bool passes)
    {
        // The hero's centre is at height 1. A touch at 1.1 is 0.1 away and inside 0.3, while one
        // at 0.2 is 0.8 away and outside. A heading of 60 degrees exceeds 40.
        const string Condition = "Character_CollizionInDeltaFromCenterY(0.3, 1, 40) <= 1";
        // The box is centred at z = 1 and one deep, so its front face is at 0.5, where the touches
        // are placed.
        var wall = _world.Create(LocalTransform.Identity);
        _world.Add(
            wall,
            new PhysicsCollider(Collider.Box(new BoxGeometry(new Vector3(0, 1, 1), new Vector3(4, 2, 1))))
        );
        // The wall also needs a body in a physics world. UpdateNow has to run before the singleton
        // is read into the context, so that the world already contains this body.
        var physics = new World("physics").AddSystem<PhysicsWorldSystem>().World;
        var solid = physics.Create(LocalTransform.Identity);
        physics.Add(solid, _world.Get<PhysicsCollider>(wall));
        physics.System<PhysicsWorldSystem>().UpdateNow();
        _context.PhysicsWorld = physics.Singleton<PhysicsWorld>();

        // Turns the run about the vertical axis: at 60 degrees (0, 0, 5) becomes about (4.33, 0,
        // 2.5).
        var velocity = Vector3.Transform(
            new Vector3(0, 0, 5),
            Quaternion.CreateFromYawPitchRoll(angle * MathF.PI / 180, 0, 0)
        );
        _world.Add(_entity, LocalTransform.Identity);
        _world.Add(
            _entity,
            new ColliderInfo
            {
                Collider = CapsuleGeometry.Standing(2, 0.4f),
                CharacterCollisionFilter = CollisionFilter.Default,
            }
        );
        _world.Add(_entity, new CharacterWallHitComponent { BiteIndex = isCharacter ? 1 : 0 });
        _world.Add(_entity, new KinematicCharacterBody { RelativeVelocity = velocity });
        // Present in all rows, but it reports a wall only when nothing is touched. WallHitEntity
        // belongs to the physics world, whereas the touched hit below refers to the wall in
        // _world.
        _world.Add(
            _entity,
            new WallCheckerComponent
            {
                WallExist = onlyAhead,
                WallNormal = -Vector3.UnitZ,
                WallPoint = new Vector3(0, touchedAt, 0.5f),
                WallHitEntity = solid,
            }
        );
        var touched = new CharacterHit
        {
            Entity = wall,
            Position = new Vector3(0, touchedAt, 0.5f),
            Normal = -Vector3.UnitZ,
            CharacterVelocityBeforeHit = velocity,
        };
        // Must come last, since Has checks at once. The row with only a wall ahead has an empty
        // hit buffer and passes although its wall point is at 0.2, so the height limit for touches
        // does not reject it.
        Has<CharacterHit>(onlyAhead ? [] : [touched], (passes ? "" : "!") + Condition);
    }
}
