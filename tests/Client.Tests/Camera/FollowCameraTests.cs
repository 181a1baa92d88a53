using System.Numerics;
using Engine.Cameras;
using Engine.Entities;
using Engine.Hosting;
using Engine.Physics;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client;
using Pexa.Client.Camera;
using Pexa.Client.Input;
using Pexa.Client.Rendering;
using Xunit;

namespace Pexa.Tests;

/// <summary>Tests the camera of the game, which follows a point that runs through a maze.</summary>
public sealed class FollowCameraTests
{
    readonly World _world = new("LocalWorld");
    readonly PhysicsWorld _physics = new();
    readonly SceneStage _scene = new(new RenderScene()) { Strict = true };
    readonly SceneObject _hero;
    readonly OrbitCamera _rig;
    readonly CameraBrain _brain;

    public FollowCameraTests()
    {
        var devices = new Engine.Input.InputDevices();
        CoreMatchScene.Build(_scene, new PexaInputControls(devices));
        _hero = _scene.Create("Hero");
        _rig = _scene.Find<OrbitCamera>()!;
        _brain = _scene.Find<CameraBrain>()!;
        _rig.Follow = _hero;
        _rig.LookAt = _hero;
        _rig.Object.Get<EcsCameraRigCollider>()!.SetUp(_world);
        _world.Create(_physics);
        Block(new Vector3(0, -0.5f, 0), new Vector3(60, 1, 60));
    }

    void Block(Vector3 center, Vector3 size) =>
        _world.Add(
            _world.Create(LocalTransform.At(center)),
            new PhysicsCollider(Collider.Box(new BoxGeometry(Vector3.Zero, size)))
        );

    /// <summary>Input of a player who turns the camera all the time.</summary>
    sealed class Hand : SceneBehaviour, IAxisInputProvider
    {
        float _time;

        public float GetAxisValue(int axis, float delta) =>
            axis == 0 ? MathF.Sin((_time += delta) * 1.3f) * 260 * delta : MathF.Cos(_time * 0.9f) * 40 * delta;
    }

    /// <summary>Input of a player who turns the camera a little, and then holds the mouse still.</summary>
    sealed class RestingHand : SceneBehaviour, IAxisInputProvider
    {
        int _calls;

        public float GetAxisValue(int axis, float delta) => _calls++ < 2 ? 1 : 0;
    }

    /// <summary>The hero runs to the right for five seconds.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_view_turns_by_itself_only_for_those_who_play_by_keys_alone(bool hasMouse)
    {
        if (hasMouse)
            _rig.Object.Add<RestingHand>();
        _brain.Step(1 / 60f);
        var before = _rig.Yaw;
        for (var i = 0; i < 300; i++)
        {
            _hero.Local.Position += new Vector3(8 / 60f, 0, 0);
            _brain.Step(1 / 60f);
        }
        Assert.InRange(_rig.Yaw - before, hasMouse ? 0 : 60, hasMouse ? 0 : 90);
    }

    static readonly CollisionFilter Solid = new(1, 1);

    /// <summary>At the start of a round, the camera is sent behind the hero several times within one frame.</summary>
    [Fact]
    public void Sent_behind_the_hero_again_and_again_it_takes_the_resting_view()
    {
        _rig.ForceCameraPosition(new Vector3(3, 0, 1), Quaternion.Identity);
        for (var i = 0; i < 3; i++)
            _rig.ViewFromBehind(Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2));
        Assert.Equal(90, _rig.Yaw, 0.01f);
        Assert.Equal(_rig.RestPitch, _rig.Pitch);
    }

    [Fact]
    public void The_heroes_of_the_menus_are_not_in_its_picture()
    {
        _brain.OutputCamera.Layers = uint.MaxValue;
        _scene.Frame(new FrameTime(1, 0, 0, 0, 0));
        Assert.Equal(uint.MaxValue & ~(1u << MenuLayer.Index), _brain.OutputCamera.Layers);
    }

    /// <summary>The maze has narrow lanes, a low roof and pillars, and the frame rate varies. The camera doesn't hurry
    /// when something hides the hero for a moment, because it is seen through.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_camera_never_jerks_comes_close_or_loses_the_hero(bool isTurnedByHand)
    {
        for (var i = 0; i < 6; i++)
            Block(new Vector3(i % 2 * 4 - 2, 2, i * 5 - 12), new Vector3(12, 4, 0.6f));
        for (var i = 0; i < 8; i++)
            Block(new Vector3(i * 3 - 12, 1.5f, 20), new Vector3(0.8f, 3, 0.8f));
        Block(new Vector3(0, 3.2f, 20), new Vector3(30, 0.4f, 4));
        _physics.Refresh(_world);
        if (isTurnedByHand)
            _rig.Object.Add<Hand>();
        Vector3[] route =
        [
            new(-12, 0, -14.5f),
            new(7, 0, -14.5f),
            new(7, 0, -9.5f),
            new(-7.5f, 0, -9.5f),
            new(-7.5f, 0, -4.5f),
            new(8, 0, -4.5f),
            new(12, 0, 18.6f),
            new(-14, 0, 18.6f),
            new(-14, 0, 21.4f),
            new(12, 0, 21.4f),
        ];
        var random = new Random(3);
        var at = route[0];
        var next = 1;
        var time = 0f;
        var path = new List<(float time, Vector3 camera)>();
        while (next < route.Length)
        {
            var delta = 0.004f + random.NextSingle() * 0.03f;
            time += delta;
            var rest = route[next] - at;
            if (rest.Length() < 8 * delta)
                at = route[next++];
            else
                at += Vector3.Normalize(rest) * 8 * delta;
            _hero.Local.Position = at;
            _brain.Step(delta);

            var camera = _brain.OutputCamera;
            var head = at + new Vector3(0, 1.35f, 0);
            Assert.InRange(Vector3.Distance(head, camera.Position), 2, 9);
            var seen = camera.Project(head, 16 / 9f);
            Assert.True(
                seen is { X: > 0.1f and < 0.9f, Y: > 0.1f and < 0.9f, Z: > 0 },
                $"off the screen at {time:0.00} s: {seen}"
            );
            path.Add((time, camera.Position));
            path.RemoveAll(step => step.time < time - 0.12f);
            var moved = Vector3.Distance(path[0].camera, camera.Position);
            Assert.True(isTurnedByHand || moved < 1.5f, $"a jerk of {moved:0.0} m at {time:0.00} s");
        }
    }

    [Theory]
    [InlineData(0, -2, 0.4f, 6, 0, 0, true)] // a pole is seen through
    [InlineData(0, -2, 20, 2.6f, 0, 1, false)] // over a wall
    [InlineData(-9.8f, -2, 20, 12, 1, 0, false)] // past the end of a wall
    [InlineData(0, -0.7f, 20, 12, 0, 1, true)] // through a wall that leaves no room
    public void It_finds_a_view_of_the_hero(
        float x,
        float z,
        float width,
        float height,
        int right,
        int up,
        bool isThrough
    )
    {
        Step(2);
        var before = _brain.OutputCamera.Position;
        Block(new Vector3(x, height / 2, z), new Vector3(width, height, 0.4f));
        _physics.Refresh(_world);
        Step(3);
        var camera = _brain.OutputCamera.Position;
        Assert.Equal((right, up), (MathF.Round(camera.X - before.X), Math.Sign(MathF.Round(camera.Y - before.Y))));
        Assert.InRange(Vector3.Distance(camera, new Vector3(0, 1.35f, 0)), 4, 9);
        Assert.Equal(isThrough, _physics.CastRay(new Vector3(0, 1.35f, 0), camera, Solid));

        void Step(int seconds)
        {
            for (var i = 0; i < seconds * 60; i++)
                _brain.Step(1 / 60f);
        }
    }
}
