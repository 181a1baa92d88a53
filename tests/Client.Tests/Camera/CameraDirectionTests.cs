using System.Numerics;
using Engine.Cameras;
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Physics;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client;
using Pexa.Client.Camera;
using Pexa.Client.Character;
using Pexa.Client.Input;
using Pexa.Client.Network;
using Pexa.Client.Spectator;
using Pexa.Client.UI;
using Pexa.Common;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.Combat.Shake.Components;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.LevelManagement;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.LocoStateMachine.Serialization;
using Pexa.Common.Player;
using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Team;
using Pexa.Common.WinConditions;
using Pexa.Utils.Animator;
using Xunit;

namespace Pexa.Tests;

/// <summary>Tests whom the camera shows: the own hero, the killer, or somebody else.</summary>
public sealed class CameraDirectionTests : IDisposable
{
    readonly World _world = new("LocalWorld")
    {
        OnError = (_, error) => throw new InvalidOperationException(error.Message, error),
    };
    readonly SceneStage _scene = new(new RenderScene()) { Strict = true };
    readonly CameraBrain _brain;
    readonly Entity[] _players = new Entity[3],
        _heroes = new Entity[3];

    public CameraDirectionTests()
    {
        CoreMatchScene.Build(_scene, new PexaInputControls(new Engine.Input.InputDevices()));
        _brain = _scene.Find<CameraBrain>()!;
        _world.Create(new SceneStageLink(_scene));
        _world.Create(new NetworkTime { ServerTick = new NetworkTick(1000), ServerTickFraction = 1 });
        _world.Create(new TickRate());
        _world.Create(new PhysicsWorld());
        _world.Create(new KillScoreSettings { NonSuicideTimeout = 3 });
        _world.Create(new ClientFlowState { State = State.Game });
        for (var i = 0; i < 3; i++)
        {
            var player = _players[i] = _world.Create();
            var hero = _heroes[i] = _world.Create(LocalTransform.At(new Vector3(i * 12, 0, i * 3)));
            foreach (
                var type in (ComponentType[])
                    [TypeOf<WinnerTag>.Instance, TypeOf<DroppedTag>.Instance, TypeOf<PassedTag>.Instance]
            )
                _world.AddType(player, type);
            foreach (
                var type in (ComponentType[])
                    [
                        TypeOf<CharacterTag>.Instance,
                        TypeOf<Identity>.Instance,
                        TypeOf<IsDead>.Instance,
                        TypeOf<HitmarkHolder>.Instance,
                        TypeOf<CameraTargetComponent>.Instance,
                        TypeOf<CameraFollowsMe>.Instance,
                        TypeOf<CameraIsLookingAtMe>.Instance,
                        TypeOf<LocalToWorld>.Instance,
                    ]
            )
                _world.AddType(hero, type);
            _world.Set(hero, new Identity { ID = (ushort)(i + 1) });
            _world.Add(hero, new PlayerLink { PlayerEntity = player });
            _world.SetEnabled<CameraFollowsMe>(hero, false);
            _world.SetEnabled<CameraIsLookingAtMe>(hero, false);
            foreach (var entity in (Entity[])[player, hero])
            {
                _world.Add<OwnedLocally>(entity);
                _world.SetEnabled<OwnedLocally>(entity, i == 0);
            }
        }
        _world.AddSystems([
            typeof(InitializePexaInputControlsSystem),
            typeof(InitializeCameraListRef),
            typeof(BindCameraToLocalPlayerSystem),
            typeof(EnableDisableCameraRigSystem),
            typeof(FollowTargetBindSystem),
            typeof(LocalToWorldSystem),
            typeof(SpectatorEnableDisableSystem),
            typeof(SwitchSpectatorTargetSystem),
        ]);
        Run(1);
    }

    public void Dispose() => _world.Dispose();

    void Run(float seconds)
    {
        for (var i = 0; i < seconds * 60; i++)
        {
            _world.Time = new WorldTime(_world.Time.Elapsed + 1 / 60.0, 1 / 60f);
            _world.Update();
        }
    }

    /// <summary>Returns the angle between the direction of the camera and a hero, in degrees.</summary>
    float Off(int hero)
    {
        var direction =
            _world.Get<LocalTransform>(_heroes[hero]).Position
            + new Vector3(0, 1.35f, 0)
            - _brain.OutputCamera.Position;
        return MathF.Acos(Vector3.Dot(Vector3.Normalize(direction), _brain.OutputCamera.Forward)) * 180 / MathF.PI;
    }

    [Theory]
    [InlineData(30, true)]
    [InlineData(300, false)]
    public void After_a_death_it_turns_to_the_killer_from_where_it_is(int ticksSinceHit, bool isKill)
    {
        var position = _brain.OutputCamera.Position;
        var death = new NetworkTick(1000);
        _world.Set(_heroes[0], new IsDead { DeathTime = death });
        _world.Set(
            _heroes[0],
            new HitmarkHolder
            {
                Player = _players[1],
                Character = _heroes[1],
                HitTick = death.Add(-ticksSinceHit),
            }
        );
        Run(2);
        Assert.Equal(isKill, Off(1) < 3);
        Assert.True(Vector3.Distance(position, _brain.OutputCamera.Position) < 0.5f);
        Assert.False(_scene.Find<CameraInputProvider>()!.Enabled);

        _world.Set(_heroes[0], new IsDead());
        Run(2);
        Assert.True(Off(0) < 3);
        Assert.True(_scene.Find<CameraInputProvider>()!.Enabled);
    }

    /// <summary>Players who return from a death, or at the start of a round, run off at once, and not always
    /// ahead.</summary>
    [Theory]
    [InlineData(-20)]
    [InlineData(1)]
    public void Who_returns_is_seen_from_behind_at_once(float position)
    {
        _world.Set(_heroes[0], new IsDead { DeathTime = new NetworkTick(1000) });
        var hit = new HitmarkHolder { Player = _players[1], Character = _heroes[1] };
        _world.Set(_heroes[0], hit with { HitTick = new NetworkTick(990) });
        Run(1);

        _world.Set(_heroes[0], new IsDead());
        for (var i = 0; i < 30; i++)
        {
            var facing = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Math.Min(i, 10) * 0.2f);
            var transform = new LocalTransform(new Vector3(position, 0, 0), facing);
            _world.Set(_heroes[0], transform);
            _world.Set(_heroes[0], new LocalToWorld(transform.ToMatrix()));
            Run(1 / 60f);
            Assert.InRange(Off(0), 0, 5);
            Assert.Equal(0, _scene.Find<OrbitCamera>()!.Yaw, 1f);
        }
    }

    /// <summary>A match may lead from a race to a fight, which is filmed from higher up.</summary>
    [Fact]
    public void Each_round_begins_in_the_view_of_its_map()
    {
        var map = _world.Create(new CameraPitch());
        foreach (var pitch in (float[])[24, 38, 24])
        {
            _world.Singleton<ClientFlowState>().State = State.WaitLevel;
            Run(0.1f);
            _world.Set(map, new CameraPitch { Value = pitch });
            _world.Singleton<ClientFlowState>().State = State.PreparingForBattle;
            _world.Set(_heroes[0], new LocalToWorld(Matrix4x4.CreateTranslation(pitch, 0, 0)));
            Run(0.1f);
            Assert.Equal(pitch, _scene.Find<OrbitCamera>()!.Pitch, 0.1f);
        }
    }

    /// <summary>The hero steps off an edge, and the last ground is close to the camera.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    [InlineData(180)]
    public void It_turns_gently_to_where_a_hero_fell_from(float direction)
    {
        var roof = new PhysicsCollider(Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(20, 10, 20))));
        _world.Add(_world.Create(LocalTransform.At(new Vector3(0, -5, 0))), roof);
        _world.Singleton<PhysicsWorld>().Refresh(_world);
        var (sin, cos) = MathF.SinCos(direction * MathF.PI / 180);
        var position = new Vector3(sin, 0, cos) * 9.5f;
        Place();
        Run(1);
        var view = _brain.OutputCamera.Forward;
        for (var i = 0; i < 150; i++)
        {
            position += new Vector3(sin, 0, cos) / 60;
            if (new Vector2(position.X, position.Z).Length() > 10 && position.Y > -9)
                position.Y -= 0.2f;
            if (position.Y <= -9)
                _world.Set(_heroes[0], new IsDead { DeathTime = new NetworkTick(1000) });
            Place();
            Run(1 / 60f);
            Assert.InRange(Vector3.Distance(view, _brain.OutputCamera.Forward), 0, 0.06f);
            view = _brain.OutputCamera.Forward;
        }

        void Place()
        {
            _world.Set(_heroes[0], LocalTransform.At(position));
            _world.Set(_heroes[0], new LocalToWorld(LocalTransform.At(position).ToMatrix()));
        }
    }

    [Fact]
    public void Who_is_out_watches_the_others_in_turn()
    {
        // The player qualified while lying down, so the camera still looks at the killer.
        _world.SetEnabled<CameraIsLookingAtMe>(_heroes[0], false);
        _world.SetEnabled<CameraIsLookingAtMe>(_heroes[2], true);
        SetOut(true);
        var input = _scene.Find<CameraInputProvider>()!;
        input.Enabled = false;
        var watched = new List<int>();
        for (var i = 0; i < 4; i++)
        {
            Run(1);
            watched.Add(Array.FindIndex(_heroes, _world.IsEnabled<CameraFollowsMe>));
            Assert.Equal(_heroes[watched[^1]], Assert.Single(_heroes, _world.IsEnabled<CameraIsLookingAtMe>));
            Assert.True(Off(watched[^1]) < 3 && input.Enabled);
            _scene.Find<UIClickEventReceiver>()!.PressSwitchSpectator();
        }
        Assert.Equal([1, 2, 0, 1], watched);
        // At the start of a round, all heroes are made anew.
        Run(1);
        foreach (ref var hero in _heroes.AsSpan())
        {
            var old = hero;
            hero = _world.Instantiate(old);
            _world.SetEnabled<CameraFollowsMe>(hero, false);
            _world.SetEnabled<CameraIsLookingAtMe>(hero, false);
            _world.Destroy(old);
        }
        Run(1);
        Assert.Equal([false, false, true], _heroes.Select(_world.IsEnabled<CameraFollowsMe>));
        // The next round gives the player a new hero, who is filmed from the start.
        _world.SetEnabled<CameraFollowsMe>(_heroes[0], true);
        _world.SetEnabled<CameraIsLookingAtMe>(_heroes[0], true);
        SetOut(false);
        Run(1);
        Assert.Equal([true, false, false], _heroes.Select(_world.IsEnabled<CameraFollowsMe>));
        Assert.True(Off(0) < 3);
    }

    /// <summary>Bots may take the places that are left, which ends the round at once.</summary>
    [Theory]
    [InlineData(GameFlowState.Play, WinConditionType.Bot_Win_When_Players_Passed, true)]
    [InlineData(GameFlowState.Play, WinConditionType.Score_Value, false)]
    [InlineData(GameFlowState.RoundIsOver, WinConditionType.Score_Value, true)]
    public void Who_ends_the_round_stays_with_the_own_hero(GameFlowState state, WinConditionType rule, bool stays)
    {
        var flow = new GameFlowData { CurrentState = state };
        flow.RoundCtx.AllRealPlayerPassed = true;
        _world.Create(flow);
        var rules = new WinConditionContainerConfig { RootNode = new() { Conditions = [new() { Type = rule }] } };
        _world.Create(new WinConditionsData { WinConditions = WinConditionsContainer.CreateFromSo(rules) });
        SetOut(true);
        Run(1);
        Assert.Equal(stays, _world.IsEnabled<CameraFollowsMe>(_heroes[0]));
        if (state != GameFlowState.Play)
            return;
        // The bots may still need a while, in which the own hero leaves.
        _world.Destroy(_heroes[0]);
        Run(1);
        Assert.Contains(_heroes[1..], _world.IsEnabled<CameraFollowsMe>);
    }

    void SetOut(bool isOut)
    {
        _world.Get<PassedTag>(_players[0]).IsPassed = isOut;
        _world.Get<WinnerTag>(_players[0]).IsWinner = isOut;
    }

    [Fact]
    public void Without_a_battle_it_stands_where_the_level_says()
    {
        _world.Create(new CustomCameraFov { Value = 50 });
        _world.Add<FixedCameraPosition>(_world.Create(LocalTransform.At(new Vector3(0, 9, 0))));
        _world.AddSystems([typeof(CameraFovSystem), typeof(SetCameraToFixedPositionSystem)]);
        Run(0.1f);
        Assert.NotEqual(9, _brain.OutputCamera.Position.Y);
        _world.Singleton<ClientFlowState>().State = State.RoundIsOver;
        Run(0.1f);
        Assert.Equal((new Vector3(0, 9, 0), 50), (_brain.OutputCamera.Position, _brain.OutputCamera.FieldOfView));
    }

    [Fact]
    public void Walls_stop_it_two_seconds_after_the_level_is_there()
    {
        var level = _world.Create(new LoadLevelSystemData());
        var walls = _scene.Find<EcsCameraRigCollider>()!;
        _world.AddSystem<CameraColliderControlSystem>();
        List<bool> stopped = [];
        foreach (
            var (tick, isLoaded) in ((uint, bool)[])
                [(1000, false), (1001, true), (1121, true), (1122, true), (1123, false)]
        )
        {
            _world.Singleton<NetworkTime>().ServerTick = new NetworkTick(tick);
            _world.Get<LoadLevelSystemData>(level).Loaded = isLoaded;
            Run(1 / 60f);
            stopped.Add(walls.Enabled);
        }
        Assert.Equal([false, false, false, true, false], stopped);
    }

    [Theory]
    [InlineData(false, "#ff0000")]
    [InlineData(true, "#00ff00")]
    public void The_killer_is_outlined_in_red_or_in_the_colour_of_a_team(bool isCoop, string color)
    {
        if (isCoop)
            _world.Create(new CoopSettings());
        _world.Create(new GameFlowData());
        _world.Add(_players[1], new CompareToLocalOwnerTeamComponent { OutlineColor = Color.Hex("#00ff00") });
        foreach (var hero in _heroes)
        {
            _world.Add(hero, new ActualSkinData { GradeEntity = _world.Create() });
            _world.Add<AreaOutlineComponent>(hero);
        }
        _world.SetEnabled<CameraIsLookingAtMe>(_heroes[1], true);
        _world.AddSystem<CameraLookAtTargetHighlightingSystem>();
        Run(1 / 60f);
        var outlines = _heroes.Select(hero => _world.Get<AreaOutlineComponent>(hero)).ToArray();
        Assert.Equal([false, true, false], outlines.Select(outline => outline.LastTick.IsValid));
        Assert.Equal(Color.Hex(color), outlines[1].Color);
    }

    /// <summary>The camera's own shake and a world impulse beside it both last from tick 990 to 1010.</summary>
    [Theory]
    [InlineData(1000, 0, 0.5, 10)]
    [InlineData(1010, 0, 1, 10)]
    [InlineData(1011, 0, 0, 0)]
    [InlineData(989, 0, 0, 0)]
    [InlineData(1000, 2, 0.5, 10)]
    [InlineData(1000, 6, 0.25, 10)]
    [InlineData(1000, 50, 0, 10)]
    public void Shakes_reach_the_camera(uint now, float impulseAway, float strength, float frequency)
    {
        var rising = new BlobAnimationCurve([new(0, 0), new(1, 1)]);
        var preset = new ShakePresetBlob
        {
            Frequency = 10,
            IntensityCurve = rising,
            WorldImpulseRadius = 4,
            WorldImpulseDissipationDistance = 4,
            WorldImpulseDissipationCurve = new BlobAnimationCurve([new(0, 1), new(1, 0)]),
        };
        var storage = new ShakeStorageBlob(new Dictionary<string, ShakePresetBlob> { ["Any"] = preset });
        _world.Create(new ShakePresetStorageSingleton { Data = storage });
        _world.Create(new SharedData());
        _world.Create(new WorldContext { CurrentTick = new NetworkTick(now) });
        var begin = new NetworkTick(990);
        var end = new NetworkTick(1010);
        var id = storage.Map.Keys.First();
        _world.Add(
            _heroes[0],
            new CharacterCameraShakeComponent
            {
                BeginTick = begin,
                EndTick = end,
                ShakePresetID = id,
            }
        );
        _world.Add<CharacterCameraShakeParamComponent>(_heroes[0]);
        if (impulseAway > 0)
            _world.Add(
                _world.Create(LocalTransform.At(new Vector3(impulseAway, 0, 0))),
                new WorldImpulse
                {
                    BeginTick = begin,
                    EndTick = end,
                    ShakePresetID = id,
                }
            );
        _world.AddSystems([
            typeof(CharacterCameraShakeParamUpdateSystem),
            typeof(CharacterWorldImpulseCameraShakeUpdateSystem),
            typeof(CharacterCameraShakeParamTransferSystem),
        ]);
        Run(0.1f);
        var noise = _scene.Find<OrbitCamera>()!.Rings[1].Noise;
        Assert.Equal((strength, frequency), (MathF.Round(noise.AmplitudeGain, 4), noise.FrequencyGain));
    }

    [Theory]
    [InlineData(29, 0)]
    [InlineData(31, 31)]
    [InlineData(-90, -90)]
    [InlineData(179, 179)]
    public void It_turns_to_what_lies_outside_the_sight_zone(float target, float turn)
    {
        var (sin, cos) = MathF.SinCos(target * MathF.PI / 180);
        Assert.Equal(
            turn,
            CameraTargetRecenterSystem.TurnTo(new Vector3(0, -0.4f, 1), new Vector3(sin, 0.3f, cos) * 7, 60),
            0.1f
        );
    }

    /// <summary>The hero looks ahead. The attacker stands to the right, and the target of the hero's own attack to the
    /// left. The state began at tick 1000, and turns the camera for half a second.</summary>
    [Theory]
    [InlineData("ToTarget", 1029, 0, -1)]
    [InlineData("ToTarget", 1030, 0, 0)]
    [InlineData("ToAttackerWhenHit", 1010, 1010, 1)]
    [InlineData("ToAttackerWhenHit", 1010, 1009, 0)]
    public void Some_states_turn_it_gently(string type, uint now, uint reactionEnd, int side)
    {
        var content = ContentFolder.Find();
        var preset =
            $"{{ SightZoneAngle: 20, RecenterType: '{type}', MaxRecenterDuration: 0.5, RotationLerpMultiplier: 2 }}";
        var machine = new MachineLibrary(content, EnumNamesBlob.Read(content)).Bake(
            $"{{ DefaultState: 'A', States: {{ A: {{ Features: {{ CameraTargetRecenter: {preset} }} }} }} }}",
            "test.json"
        );
        _world.Add(
            _heroes[0],
            new LocoStateMachineComponent(machine)
            {
                CurrentState = machine.DefaultState,
                EntryTimeInState = new NetworkTick(1000),
            }
        );
        _world.Add(_heroes[0], new HitReactionComponent { HitReactionFinishTick = new NetworkTick(reactionEnd) });
        _world.Set(_heroes[0], new HitmarkHolder { Character = _heroes[1] });
        _world.Add(_heroes[0], new SelectedTarget { Entity = _heroes[2], Position = new Vector3(-12, 0, 3) });
        _world.Create(
            new WorldContext
            {
                CurrentTick = new NetworkTick(now),
                SimulationTickRate = 60,
                DT = 1 / 60f,
            }
        );
        _world.AddSystem<CameraTargetRecenterSystem>();
        Run(0.2f);
        var yaw = _scene.Find<OrbitCamera>()!.Yaw;
        Assert.Equal(
            side,
            yaw is > 10 and < 40 ? 1
                : yaw is > 320 and < 350 ? -1
                : 0
        );
    }

    [Theory]
    [InlineData(8)]
    [InlineData(-0.8f)] // against the wall below the edge
    public void Who_falls_out_of_the_level_still_sees_it(float speed)
    {
        var floor = new BoxGeometry(new Vector3(0, -10, 0), new Vector3(6, 20, 6));
        _world.Add(_world.Create(LocalTransform.At(Vector3.Zero)), new PhysicsCollider(Collider.Box(floor)));
        _world.Singleton<PhysicsWorld>().Refresh(_world);
        Run(0.2f);
        for (var time = 0f; time < 1; time += 1 / 60f)
        {
            _world.Set(_heroes[0], LocalTransform.At(new Vector3(0, -13 * time * time, 3.9f + speed * time)));
            Run(1 / 60f);
        }
        Assert.True(_brain.OutputCamera.Position.Y > 2);
        _world.Set(_heroes[0], new IsDead { DeathTime = new NetworkTick(1000) });
        Run(2);
        var seen = _brain.OutputCamera.Project(Vector3.Zero, 16 / 9f);
        Assert.True(seen is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 }, $"{seen}");
    }
}
