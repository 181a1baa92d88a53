/*
 * Runs the animation systems on a small world with one hero and one body, without a window or a
 * server. The constructor builds that world anew for each test case, and a test adds only the
 * systems it is about, sets components by hand, updates the world and reads the result. The hero
 * holds the parameters, wishes and overrides, while the body holds the layers and the played
 * clips. A link on the body leads from one to the other.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Maths;
using Engine.Modeling;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Client.Animations;
using Pexa.Common;
using Pexa.Common.Animation;
using Pexa.Common.Animation.Systems;
using Pexa.Common.Character;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.Character.Taunts;
using Pexa.Common.Combat.Authoring;
using Pexa.Common.Combat.FrameData;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Utils.Animator;

namespace Pexa.Tests;

/// <summary>Tests the animator and the clips of the game on a hero's body.</summary>
public sealed class HeroAnimatorTests : IDisposable
{
    /// <summary>
    /// Static, so the content and the animation set are read once and shared by the tests, while
    /// the world is not.
    /// </summary>
    static readonly ContentFolder Content = ContentFolder.Find();
    static readonly EnumNamesBlob Names = EnumNamesBlob.Read(Content);
    /// <summary>
    /// A few joints of the left side are enough of a skeleton here. Each text gives a joint's
    /// position as x, y and z.
    /// </summary>
    static readonly AnimationSet Animations = new AnimationLibrary(Content).For(
        new BodyRecipe
        {
            Joints =
            {
                ["Hips"] = "0 .5 0",
                ["UpperArmL"] = "-.2 .9 0",
                ["LowerArmL"] = "-.3 .7 0",
                ["HandL"] = "-.5 .6 0",
                ["UpperLegL"] = "-.1 .5 0",
                ["LowerLegL"] = "-.1 .3 0",
                ["FootL"] = "-.1 .1 0",
            },
        }.BuildSkeleton(),
        "hero"
    );

    /// <summary>
    /// An error inside a system is thrown on, so it fails the test that runs the update.
    /// </summary>
    readonly World _world = new("LocalWorld")
    {
        OnError = (_, error) => throw new InvalidOperationException(error.Message, error),
    };
    readonly Entity _hero,
        _body;

    /// <summary>
    /// Sets up what the systems look for. The combat and taunt content goes in first, then the
    /// hero, and then the body, which needs the hero for its link. A step is 1/60 s, and the tests'
    /// numbers count on it.
    /// </summary>
    public HeroAnimatorTests()
    {
        new CombatContent(Content, Names).AddTo(_world);
        new TauntContent(Content).AddTo(_world);
        _hero = _world.Create();
        new CharacterBlueprint().AddTo(
            _world,
            _hero,
            LocalTransform.Identity,
            new MachineLibrary(Content, Names)["character"]
        );
        _body = _world.Create();
        Animations.AddTo(_world, _body, isPredicted: true);
        _world.Add(_body, new AnimationParameterBufferLink { Value = _hero });
        _world.SetSingleton(new CheckersPresets { LandPredictPreset = new LandPredictPreset { MaxPredictTime = 3 } });
        _world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(1) });
        _world.Create(new TickRate());
        _world.Time = new WorldTime(0, 1 / 60f);
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Plays ticks 30 to 79 twice from the same saved state and expects the same clips, weights and
    /// times. This is what prediction needs when the server makes the client go back and simulate
    /// ticks again.
    /// </summary>
    [Fact]
    public void A_tick_that_is_simulated_again_gives_the_same_pose()
    {
        _world.AddSystems([
            typeof(UpdateOriginalAnimatorState),
            typeof(ApplyAnimationParameterFromProxySystem),
            typeof(CleanUpAnimationParameterProxySystem),
            typeof(OverrideAnimationStateApplySystem),
            typeof(PredictedAnimatorSystem),
            typeof(UpdateProxyAnimatorState),
        ]);
        Play(0, 30);
        // Only the hero's proxy buffers are saved and put back. The body's own state is left as
        // the first run ended it, so the systems have to restore it from the proxies.
        var layers = _world.Buffer<AnimatorControllerLayerProxy>(_hero).Span.ToArray();
        var parameters = _world.Buffer<AnimatorControllerParameterProxy>(_hero).Span.ToArray();
        var first = Play(30, 80);
        // Makes sure that the attack really played. Without this, two runs that both miss it would
        // pass as equal.
        Assert.Contains(first, pose => pose.Contains("AirKick"));

        _world.Buffer<AnimatorControllerLayerProxy>(_hero).CopyFrom(layers);
        _world.Buffer<AnimatorControllerParameterProxy>(_hero).CopyFrom(parameters);
        Assert.Equal(first, Play(30, 80));

        // A run, a jump out of the middle of it, and an attack in the air.
        List<string> Play(int from, int to)
        {
            var poses = new List<string>();
            for (var tick = from; tick < to; tick++)
            {
                // Wishes are written in each tick, before the update. The run starts in tick 5,
                // before the state is saved, while the jump in tick 33 and the attack in tick 36
                // fall into the part that is repeated.
                var wishes = _world.Buffer<SetAnimationParameter>(_hero);
                wishes.SetParameterValue(new ParameterKey("HorSpeed"), 6f);
                if (tick == 5)
                    wishes.SetParameterValue(new ParameterKey("State_Run"), true);
                if (tick == 33)
                    wishes.SetTrigger(new ParameterKey("Jump_StateTrigger"));
                if (tick == 36)
                    wishes.SetParameterValue(new ParameterKey("State_PlayTrick_General"), true);
                _world.Get<OverrideAnimationState>(_hero).AttackSlot1 = Hash128.Of("AirKick");
                _world.Update();
                // A pose is kept as text, such as a clip's name, weight and time in a row, so
                // lists compare by value and a failure can be read.
                poses.Add(
                    string.Join(
                        ' ',
                        _world
                            .Buffer<PlayedClip>(_body)
                            .Span.ToArray()
                            .Select(clip => $"{clip.Clip.Name} {clip.Weight} {clip.Time}")
                    )
                );
            }
            return poses;
        }
    }

    /// <summary>The clip is two seconds long, and its curve gives the time. 7 is the value of a parameter that was left
    /// alone.</summary>
    [Theory]
    [InlineData(0.25, 1, 0.5)]
    [InlineData(2.25, 1, 0.5)]
    [InlineData(1, 1, 0)]
    [InlineData(float.NaN, 1, 0)]
    [InlineData(0.25, 0, 7)]
    public void Clips_drive_parameters_while_they_are_seen(float rounds, float weight, float value)
    {
        // The rounds are turned into seconds of the clip: 0.25 × 2 s = 0.5 s, where the curve
        // gives 0.5. At 2.25 the whole rounds drop out, which gives 0.5 again, and exactly 1 is
        // the start of the next round, so 0. NaN has to end as 0 too and must not reach the
        // parameter.
        var clip = new Clip("Driver", 2, true, [], []);
        var drives = new AnimationUserCurveData(
            BlobAnimationCurve.Smooth((0, 0), (2, 2)),
            new ParameterKey("HorSpeed")
        );
        // The storage leads from a clip's key to an index, here 0, and from there to the list of
        // curves for that clip.
        _world.SetSingleton(
            new AnimationsUserCurveStorage
            {
                Storage = new(
                    new() { [AnimationsUserCurveStorage.KeyOf(clip.Id)] = 0 },
                    [
                        [drives],
                    ]
                ),
            }
        );
        // The time is set on the layer's state, as the played clip below is given none.
        _world.Buffer<AnimatorLayer>(_body)[0].State.Source.Time = rounds;
        var parameters = _world.Buffer<AnimatorParameter>(_body);
        // The old value lets the test tell "written with 0" from "not written".
        parameters.SetValue(drives.Param.Hash, 7f);
        _world
            .Buffer<PlayedClip>(_body)
            .Add(
                new PlayedClip
                {
                    Clip = clip,
                    Weight = 0.5f,
                    LayerWeight = weight,
                }
            );
        _world.AddSystem<AnimationCurveParamTranslateSystem>();
        _world.Update();
        Assert.Equal(value, parameters[Animations.Controller.IndexOf(drives.Param.Hash)].Value.Float, 0.001f);
    }

    [Fact]
    public void Forced_clips_get_a_list_of_their_own_that_goes_with_the_body()
    {
        var (attacks, taunts) = (_world.Singleton<AttackClips>(), _world.Singleton<TauntClipsAnimationsData>());
        // Holds on to the list from before the update, so the test can check afterwards that the
        // system left it alone.
        var authored = _world.Get<ClipOverrides>(_body).Clips;
        authored[attacks.FirstSlot] = Hash128.Of("Old");
        // A reference into the world's storage, so the two lines below change the hero's component
        // itself.
        ref var wanted = ref _world.Get<OverrideAnimationState>(_hero);
        wanted.AttackSlot2 = Hash128.Of("AirKick");
        wanted.TauntSlot = Hash128.Of("Wave");
        _world.AddSystem<OverrideAnimationStateApplySystem>();
        _world.Update();
        var forced = _world.Get<ClipOverrides>(_body).Clips;
        // The authored list still has its old clip, while the forced list has nothing in the first
        // slot, because the hero asked for no clip there. So the system fills a second list and
        // doesn't write into a shared one.
        Assert.Equal(Hash128.Of("Old"), authored[attacks.FirstSlot]);
        Assert.Equal(
            (default, Hash128.Of("AirKick"), Hash128.Of("Wave")),
            (forced[attacks.FirstSlot], forced[attacks.SecondSlot], forced[taunts.TauntSlot])
        );
        // The body is expected to be gone one update after its overrides are switched off.
        _world.SetEnabled<ClipOverrides>(_body, false);
        _world.Update();
        Assert.False(_world.Exists(_body));
    }

    /// <summary>The stick is pushed straight ahead. The animator follows without delay.</summary>
    [Theory]
    [InlineData(0, 0, 0, 1)]
    [InlineData(90, 0, -1, 0)]
    [InlineData(-90, 90, 0, -1)]
    public void In_flight_the_stick_is_seen_from_the_body(float body, float camera, float right, float ahead)
    {
        // The stick follows the camera and is then seen from the body. With the body at 90 degrees
        // and the camera at 0, ahead lies to the body's left, (-1, 0). With -90 and 90 they are
        // half a turn apart, so ahead lies behind, (0, -1).
        _world.Get<CharacterBodyRotationComponent>(_hero).Rotation = Rotations.AboutUp(body);
        _world.Get<CharacterControl>(_hero) = new CharacterControl { MoveVector = Vector3.UnitZ, LookYaw = camera };
        // A speed of 60 over a step of 1/60 s makes 1, so the smoothed direction arrives within
        // the one update.
        _world.Add(_hero, new FlightInputBlendParams { AnimatorParameterSmoothingSpeedInput = new Vector2(60) });
        _world.AddSystem<FlightInputBlendParamsCalculationSystem>();
        _world.Update();
        var seen = _world.Get<FlightInputBlendParams>(_hero).FlightSmoothedInputDir;
        Assert.Equal(0, Vector2.Distance(new Vector2(right, ahead), seen), 0.001f);
    }

    [Fact]
    public void The_body_turns_after_its_hero_once_a_tick()
    {
        ref var machine = ref _world.Get<LocoStateMachineComponent>(_hero);
        machine.CurrentState = machine.StateMachine.DefaultState;
        // The hero stands elsewhere, is turned by 90 degrees and has twice the size, while the
        // body starts at the identity. So each part of the transform shows whether it was taken
        // over.
        _world.Set(_hero, new LocalTransform(Vector3.UnitX, Rotations.AboutUp(90), 2));
        _world.Set(_hero, new ActualSkinData { GradeEntity = _body });
        _world.Add(_body, LocalTransform.Identity);
        _world.SetSingleton(new WorldContext());
        _world.AddSystems([
            typeof(EndPredictedFixedStepSimulationCommandBufferSystem),
            typeof(CharacterBodyRotationSystem),
        ]);
        var first = Step(NetworkTimeFlags.FirstTimeFullyPredicting);
        // The first step turns the body only part of the way. The position is taken over at once,
        // and the scale stays the body's own 1.
        Assert.True(first.Rotation.Yaw() is > 1 and < 89, $"{first.Rotation.Yaw()}");
        Assert.Equal((Vector3.UnitX, 1), (first.Position, first.Scale));
        // Without the flag the tick counts as a repeated one and must not turn the body further.
        // With the flag set again, the turn goes on.
        Assert.Equal(first.Rotation, Step(default).Rotation);
        Assert.True(Step(NetworkTimeFlags.FirstTimeFullyPredicting).Rotation.Yaw() > first.Rotation.Yaw());

        // Runs one update as a first or a repeated prediction and returns a copy of the body's
        // transform, which later steps don't change.
        LocalTransform Step(NetworkTimeFlags flags)
        {
            _world.Singleton<WorldContext>().NT.Flags = flags;
            _world.Update();
            return _world.Get<LocalTransform>(_body);
        }
    }

    [Fact]
    public void The_animator_is_told_how_its_hero_fares()
    {
        _world.AddSystem<PredictedAnimatorParameterSettingSystem>();
        // The numbers are picked for easy results. The whole speed is the root of 9 + 4 + 16 = 29,
        // the horizontal one is the root of 9 + 16, so 5, and the vertical one is -2.
        _world.Get<KinematicCharacterBody>(_hero).RelativeVelocity = new Vector3(3, -2, 4);
        _world.Get<LocomotionComponent>(_hero).CachedRelativeVelocity = new Vector3(3, -2, 4);
        _world.Get<CurrentInput>(_hero).Value.Direction = new Vector2(0, -1);
        _world.Get<WallCheckerComponent>(_hero).WallNormal = Vector3.UnitX;
        // A jump into the abyss has no landing, so the 1 given here must give way to the longest
        // time of the preset, which is 3.
        _world.Get<LandPredictionComponent>(_hero) = new LandPredictionComponent
        {
            JumpIntoAbyss = true,
            ExpectedTimeToLand = 1,
        };
        // The target is straight to the left of a hero who looks along Z, so the yaw is -90. Its
        // height of 9 must not matter. The tilt of -π/6 about X is expected as 30 degrees.
        _world.Get<SelectedTarget>(_hero) = new SelectedTarget { Entity = _body, Position = new Vector3(-5, 9, 0) };
        _world.Get<TargetingComponent>(_hero).TargetingVerticalDirection = Quaternion.CreateFromAxisAngle(
            Vector3.UnitX,
            -MathF.PI / 6
        );
        _world.Update();

        // ToDictionary throws on a name that comes twice, so this also checks that each parameter
        // is wished for once.
        var told = _world
            .Buffer<SetAnimationParameter>(_hero)
            .Span.ToArray()
            .ToDictionary(wish => wish.Param.Name, wish => wish.Value.Float);
        Assert.Equal(28, told.Count);
        // A name that the controller doesn't know would have no effect in the game, so each one is
        // looked up there.
        Assert.All(told.Keys, name => Assert.True(Animations.Controller.IndexOf(AnimatorHash.Of(name)) >= 0, name));
        (string name, float value)[] expected =
        [
            ("MoveSpdCurrent", MathF.Sqrt(29)),
            ("MoveSpdInput", 4),
            ("HorSpeed", 5),
            ("VerSpeed", -2),
            ("WallRun_Dir", 1),
            ("ExpectedTimeToLand", 3),
            ("HorizontalYaw", -90),
            ("RW_VerticalTargetingAngle", 30),
            ("HitReaction_Multiplier", 1),
        ];
        foreach (var (name, value) in expected)
            Assert.True(MathF.Abs(told[name] - value) < 0.01f, $"{name} is {told[name]}, not {value}.");
    }
}
