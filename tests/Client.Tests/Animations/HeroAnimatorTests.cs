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

/// <summary>The animator and clips of the game on a hero's body.</summary>
public sealed class HeroAnimatorTests : IDisposable
{
    static readonly ContentFolder Content = ContentFolder.Find();
    static readonly EnumNamesBlob Names = EnumNamesBlob.Read(Content);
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

    readonly World world = new("LocalWorld")
    {
        OnError = (_, error) => throw new InvalidOperationException(error.Message, error),
    };
    readonly Entity hero,
        body;

    public HeroAnimatorTests()
    {
        new CombatContent(Content, Names).AddTo(world);
        new TauntContent(Content).AddTo(world);
        hero = world.Create();
        new CharacterBlueprint().AddTo(
            world,
            hero,
            LocalTransform.Identity,
            new MachineLibrary(Content, Names)["character"]
        );
        body = world.Create();
        Animations.AddTo(world, body, isPredicted: true);
        world.Add(body, new AnimationParameterBufferLink { Value = hero });
        world.SetSingleton(new CheckersPresets { LandPredictPreset = new LandPredictPreset { MaxPredictTime = 3 } });
        world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(1) });
        world.Create(new TickRate());
        world.Time = new WorldTime(0, 1 / 60f);
    }

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_tick_that_is_simulated_again_gives_the_same_pose()
    {
        world.AddSystems([
            typeof(UpdateOriginalAnimatorState),
            typeof(ApplyAnimationParameterFromProxySystem),
            typeof(CleanUpAnimationParameterProxySystem),
            typeof(OverrideAnimationStateApplySystem),
            typeof(PredictedAnimatorSystem),
            typeof(UpdateProxyAnimatorState),
        ]);
        Play(0, 30);
        var layers = world.Buffer<AnimatorControllerLayerProxy>(hero).Span.ToArray();
        var parameters = world.Buffer<AnimatorControllerParameterProxy>(hero).Span.ToArray();
        var first = Play(30, 80);
        Assert.Contains(first, pose => pose.Contains("AirKick"));

        world.Buffer<AnimatorControllerLayerProxy>(hero).CopyFrom(layers);
        world.Buffer<AnimatorControllerParameterProxy>(hero).CopyFrom(parameters);
        Assert.Equal(first, Play(30, 80));

        // A run, a jump out of the middle of it, and an attack in the air.
        List<string> Play(int from, int to)
        {
            var poses = new List<string>();
            for (var tick = from; tick < to; tick++)
            {
                var wishes = world.Buffer<SetAnimationParameter>(hero);
                wishes.SetParameterValue(new ParameterKey("HorSpeed"), 6f);
                if (tick == 5)
                    wishes.SetParameterValue(new ParameterKey("State_Run"), true);
                if (tick == 33)
                    wishes.SetTrigger(new ParameterKey("Jump_StateTrigger"));
                if (tick == 36)
                    wishes.SetParameterValue(new ParameterKey("State_PlayTrick_General"), true);
                world.Get<OverrideAnimationState>(hero).AttackSlot1 = Hash128.Of("AirKick");
                world.Update();
                poses.Add(
                    string.Join(
                        ' ',
                        world
                            .Buffer<PlayedClip>(body)
                            .Span.ToArray()
                            .Select(clip => $"{clip.Clip.Name} {clip.Weight} {clip.Time}")
                    )
                );
            }
            return poses;
        }
    }

    /// <summary>A clip of two seconds whose curve gives the time; 7 stands for a parameter that was left alone.</summary>
    [Theory]
    [InlineData(0.25, 1, 0.5)]
    [InlineData(2.25, 1, 0.5)]
    [InlineData(1, 1, 0)]
    [InlineData(float.NaN, 1, 0)]
    [InlineData(0.25, 0, 7)]
    public void Clips_drive_parameters_while_they_are_seen(float rounds, float weight, float value)
    {
        var clip = new Clip("Driver", 2, true, [], []);
        var drives = new AnimationUserCurveData(
            BlobAnimationCurve.Smooth((0, 0), (2, 2)),
            new ParameterKey("HorSpeed")
        );
        world.SetSingleton(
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
        world.Buffer<AnimatorLayer>(body)[0].State.Source.Time = rounds;
        var parameters = world.Buffer<AnimatorParameter>(body);
        parameters.SetValue(drives.Param.Hash, 7f);
        world
            .Buffer<PlayedClip>(body)
            .Add(
                new PlayedClip
                {
                    Clip = clip,
                    Weight = 0.5f,
                    LayerWeight = weight,
                }
            );
        world.AddSystem<AnimationCurveParamTranslateSystem>();
        world.Update();
        Assert.Equal(value, parameters[Animations.Controller.IndexOf(drives.Param.Hash)].Value.Float, 0.001f);
    }

    [Fact]
    public void Forced_clips_get_a_list_of_their_own_that_goes_with_the_body()
    {
        var (attacks, taunts) = (world.Singleton<AttackClips>(), world.Singleton<TauntClipsAnimationsData>());
        var authored = world.Get<ClipOverrides>(body).Clips;
        authored[attacks.FirstSlot] = Hash128.Of("Old");
        ref var wanted = ref world.Get<OverrideAnimationState>(hero);
        wanted.AttackSlot2 = Hash128.Of("AirKick");
        wanted.TauntSlot = Hash128.Of("Wave");
        world.AddSystem<OverrideAnimationStateApplySystem>();
        world.Update();
        var forced = world.Get<ClipOverrides>(body).Clips;
        Assert.Equal(Hash128.Of("Old"), authored[attacks.FirstSlot]);
        Assert.Equal(
            (default, Hash128.Of("AirKick"), Hash128.Of("Wave")),
            (forced[attacks.FirstSlot], forced[attacks.SecondSlot], forced[taunts.TauntSlot])
        );
        world.SetEnabled<ClipOverrides>(body, false);
        world.Update();
        Assert.False(world.Exists(body));
    }

    /// <summary>The stick is pushed straight ahead, and the animator follows at once.</summary>
    [Theory]
    [InlineData(0, 0, 0, 1)]
    [InlineData(90, 0, -1, 0)]
    [InlineData(-90, 90, 0, -1)]
    public void In_flight_the_stick_is_seen_from_the_body(float body, float camera, float right, float ahead)
    {
        world.Get<CharacterBodyRotationComponent>(hero).Rotation = Rotations.AboutUp(body);
        world.Get<CharacterControl>(hero) = new CharacterControl { MoveVector = Vector3.UnitZ, LookYaw = camera };
        world.Add(hero, new FlightInputBlendParams { AnimatorParameterSmoothingSpeedInput = new Vector2(60) });
        world.AddSystem<FlightInputBlendParamsCalculationSystem>();
        world.Update();
        var seen = world.Get<FlightInputBlendParams>(hero).FlightSmoothedInputDir;
        Assert.Equal(0, Vector2.Distance(new Vector2(right, ahead), seen), 0.001f);
    }

    [Fact]
    public void The_body_turns_after_its_hero_once_a_tick()
    {
        ref var machine = ref world.Get<LocoStateMachineComponent>(hero);
        machine.CurrentState = machine.StateMachine.DefaultState;
        world.Set(hero, new LocalTransform(Vector3.UnitX, Rotations.AboutUp(90), 2));
        world.Set(hero, new ActualSkinData { GradeEntity = body });
        world.Add(body, LocalTransform.Identity);
        world.SetSingleton(new WorldContext());
        world.AddSystems([
            typeof(EndPredictedFixedStepSimulationCommandBufferSystem),
            typeof(CharacterBodyRotationSystem),
        ]);
        var first = Step(NetworkTimeFlags.FirstTimeFullyPredicting);
        Assert.True(first.Rotation.Yaw() is > 1 and < 89, $"{first.Rotation.Yaw()}");
        Assert.Equal((Vector3.UnitX, 1), (first.Position, first.Scale));
        Assert.Equal(first.Rotation, Step(default).Rotation);
        Assert.True(Step(NetworkTimeFlags.FirstTimeFullyPredicting).Rotation.Yaw() > first.Rotation.Yaw());

        LocalTransform Step(NetworkTimeFlags flags)
        {
            world.Singleton<WorldContext>().NT.Flags = flags;
            world.Update();
            return world.Get<LocalTransform>(body);
        }
    }

    [Fact]
    public void The_animator_is_told_how_its_hero_fares()
    {
        world.AddSystem<PredictedAnimatorParameterSettingSystem>();
        world.Get<KinematicCharacterBody>(hero).RelativeVelocity = new Vector3(3, -2, 4);
        world.Get<LocomotionComponent>(hero).CachedRelativeVelocity = new Vector3(3, -2, 4);
        world.Get<CurrentInput>(hero).Value.Direction = new Vector2(0, -1);
        world.Get<WallCheckerComponent>(hero).WallNormal = Vector3.UnitX;
        world.Get<LandPredictionComponent>(hero) = new LandPredictionComponent
        {
            JumpIntoAbyss = true,
            ExpectedTimeToLand = 1,
        };
        world.Get<SelectedTarget>(hero) = new SelectedTarget { Entity = body, Position = new Vector3(-5, 9, 0) };
        world.Get<TargetingComponent>(hero).TargetingVerticalDirection = Quaternion.CreateFromAxisAngle(
            Vector3.UnitX,
            -MathF.PI / 6
        );
        world.Update();

        var told = world
            .Buffer<SetAnimationParameter>(hero)
            .Span.ToArray()
            .ToDictionary(wish => wish.Param.Name, wish => wish.Value.Float);
        Assert.Equal(28, told.Count);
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
