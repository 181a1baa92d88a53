/*
 * Feeds scripted or directly set device input through the controls, a scene and a small world of
 * two systems, and checks the command, the action value or the callbacks that come out. Frame is
 * the common path: it moves the clock on and updates controls, scene, world and devices in that
 * order. Play puts a script into the devices, runs one frame and returns the hero's command. The
 * constructor gives each test its own world with one living, locally owned hero, so nothing
 * carries over between tests.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Pexa.Client;
using Pexa.Client.Camera;
using Pexa.Client.Input;
using Pexa.Client.UI.InputSystemControls;
using Pexa.Common.Character;
using Pexa.Common.Input;
using Xunit;
using Buttons = Pexa.Common.Input.Buttons;
using Command = Pexa.Common.Input.Input;

namespace Pexa.Tests;

/// <summary>Tests how keys, mouse, pads and fingers become commands of the hero.</summary>
public sealed class PlayerControlTests : IDisposable
{
    /// <summary>
    /// An error that the world reports is thrown on, with its cause as the inner exception, so that
    /// it fails the test.
    /// </summary>
    readonly World _world = new("LocalWorld")
    {
        OnError = (_, error) => throw new InvalidOperationException(error.Message, error),
    };
    readonly InputDevices _devices = new();
    readonly SceneStage _scene = new(new RenderScene()) { Strict = true };
    readonly PexaInputControls _controls;
    readonly Entity _hero;
    double _now;

    public PlayerControlTests()
    {
        _controls = new PexaInputControls(_devices) { AllowsFlying = true };
        _controls.Enable();
        CoreMatchScene.Build(_scene, _controls);
        _world.Create(new SceneStageLink(_scene));
        // The tests never advance this time, so Play can ask for the command at tick 7 however
        // many frames have passed.
        _world.Create(new NetworkTime { ServerTick = new NetworkTick(6), InputTargetTick = new NetworkTick(7) });
        _hero = _world.Create(new Health { Hp = 1 });
        _world.Add<OwnedLocally>(_hero);
        _world.AddBuffer<Command>(_hero);
        _world.AddSystems([typeof(InitializePexaInputControlsSystem), typeof(ReadPlayerInputSystem)]);
    }

    public void Dispose() => _world.Dispose();

    void Frame(double seconds = 1 / 60.0)
    {
        _now += seconds;
        var time = new FrameTime(1, _now, (float)seconds, _now, (float)seconds);
        // The order matters: the controls are updated before the scene that uses them, and both
        // before the world makes a command from them. The devices move on to the next frame last,
        // when this one has been read.
        _controls.asset.Frame(time);
        _scene.Frame(time);
        _world.Update();
        _devices.NextFrame();
    }

    /// <summary>
    /// The script is advanced by no time at all, so it suits only lines stamped 0. The assertion
    /// makes a missing command a failure, which is why tests that expect none use Frame instead.
    /// </summary>
    Command Play(string script)
    {
        InputScript.Parse(script, "script").Advance(_devices, 0);
        Frame();
        Assert.True(_world.Buffer<Command>(_hero).TryGetLatest(new NetworkTick(7), out var command));
        return command;
    }

    /// <summary>
    /// Two keys at right angles give a direction of length 1, so w and d yield 0.7071068 each,
    /// while a and d cancel out. A stick at 0.1 counts as nothing and one at 0.525 as 0.5. The
    /// pad's down and left shoulder do nothing alone.
    /// </summary>
    [Theory]
    [InlineData("", 0, 0, Buttons.Empty)]
    [InlineData("0 down w", 0, 1, Buttons.Empty)]
    [InlineData("0 down w\n0 down d\n0 down space", 0.7071068, 0.7071068, Buttons.Jump)]
    [InlineData("0 down a\n0 down d\n0 down rightShift", 0, 0, Buttons.Sprint)]
    [InlineData("0 down leftCtrl\n0 down g\n0 down leftButton", 0, 0, Buttons.Slide | Buttons.Drop | Buttons.Tap)]
    [InlineData("0 stick left 0.1 0", 0, 0, Buttons.Empty)]
    [InlineData("0 stick left 0 -0.525\n0 down buttonSouth", 0, -0.5, Buttons.Jump)]
    [InlineData("0 down dpad/down\n0 down leftShoulder", 0, 0, Buttons.Empty)]
    [InlineData(
        "0 down dpad/down\n0 down leftShoulder\n0 down rightShoulder\n0 down f1",
        0,
        0,
        Buttons.Debug0 | Buttons.Debug1
    )]
    public void What_is_held_becomes_the_command(string script, float right, float ahead, Buttons buttons)
    {
        var command = Play(script);
        Assert.True(Vector2.Distance(new Vector2(right, ahead), command.Direction) < 1e-5f, $"{command.Direction}");
        Assert.Equal((buttons, -1), ((Buttons)command.Buttons, command.TauntSlot));
    }

    [Fact]
    public void What_a_rig_has_not_asked_for_yet_adds_up()
    {
        var provider = _scene.Create("Look").Add<CameraRigInputCustomProvider>();
        provider.XYAxis = _controls.asset.FindAction("Move");
        Play("0 down d");
        Frame();
        // The first read hands out what two frames have gathered, 7, and empties it, so the second
        // read of the same axis gives 0. Axis 1 is 0 because d only points to the right.
        Assert.Equal([7, 0, 0], [provider.GetValue(0), provider.GetValue(0), provider.GetValue(1)]);
    }

    [Fact]
    public void Switched_off_or_dead_nobody_moves()
    {
        _controls.Disable();
        // While the controls are off a command is still written, though an empty one: Play would
        // fail without it.
        Assert.Equal((Vector2.Zero, 0), (Play("0 down w\n0 down space").Direction, Play("").Buttons));
        _controls.Enable();
        // Cleared because the commands of the frames above are still in the buffer. Once the hero
        // has no health, no command may be added at all.
        _world.Buffer<Command>(_hero).Clear();
        _world.Get<Health>(_hero).Hp = 0;
        Frame();
        Assert.Equal(0, _world.Buffer<Command>(_hero).Length);
    }

    /// <summary>The finger is lifted while the area is hidden. The area must then no longer write into its control,
    /// which another area uses.</summary>
    [Fact]
    public void An_area_that_was_hidden_under_a_finger_has_let_go()
    {
        var stick = _devices.Virtual("<YarvikVirtualDevice>/LookStick");
        var area = _scene.Create("Look").Add<OnScreenMouse>();
        area.ControlPath = stick.Path;
        area.SetDevices(_devices);
        Frame();
        area.OnPointerDown(new PointerData(MouseButton.Left, 0));
        area.Object.Active = false;
        Frame();
        area.Object.Active = true;
        // Stands for the write of the other area. Had the first one kept its finger, its own value
        // would replace this in the next frame.
        stick.Value = new Vector2(5, 2);
        Frame();
        Assert.Equal(new Vector2(5, 2), _controls.Movement.FreeLook.Value);
    }

    sealed class Listener : PexaInputControls.ICombatActions
    {
        public readonly List<string> Heard = [];

        public void OnTap(InputActionContext context) => Heard.Add($"Tap {context.Phase}");

        public void OnHold(InputActionContext context) => Heard.Add($"Hold {context.Phase}");
    }

    [Fact]
    public void Who_listens_to_a_map_hears_each_action_once()
    {
        var (first, second) = (new Listener(), new Listener());
        // Adding the same listener twice must not make it hear twice, and removing one that was
        // never added changes nothing. SetCallbacks replaces whoever listens, so the release goes
        // to the second alone, and null leaves nobody to hear the last press.
        _controls.Combat.AddCallbacks(first);
        _controls.Combat.AddCallbacks(first);
        _controls.Combat.RemoveCallbacks(second);
        Play("0 down rightBracket");
        _controls.Combat.SetCallbacks(second);
        Play("0 up rightBracket");
        _controls.Combat.SetCallbacks(null);
        Play("0 down rightBracket");
        Assert.Equal(["Hold Started", "Hold Performed"], first.Heard);
        Assert.Equal(["Hold Canceled"], second.Heard);
    }

    [Fact]
    public void A_short_press_taps_and_a_long_one_holds()
    {
        var told = new List<string>();
        foreach (var action in (InputAction[])[_controls.Combat.Tap, _controls.Combat.Hold])
        {
            action.Performed += context => told.Add($"{context.Action.Name} done");
            action.Canceled += context => told.Add($"{context.Action.Name} off");
        }
        // This press is seen down for two frames of 0.06 s and up in the third, which completes
        // Tap and ends Hold early. The next one stays down for eight frames of 0.1 s, in which Tap
        // gives up first and Hold completes later.
        _devices.Set(MouseButton.Left, true);
        Frame(0.06);
        Frame(0.06);
        _devices.Set(MouseButton.Left, false);
        Frame(0.06);
        Assert.Equal(["Tap done", "Hold off"], told);
        told.Clear();
        _devices.Set(MouseButton.Left, true);
        for (var i = 0; i < 8; i++)
            Frame(0.1);
        Assert.Equal(["Tap off", "Hold done"], told);
    }

    [Fact]
    public void Settings_change_a_binding_by_its_path()
    {
        var look = _controls.Movement.FreeLook;
        var index = _controls.FindBinding(new InputBinding { Path = "<Gamepad>/rightStick" }, out var found);
        Assert.Equal((1, look), (index, found));
        _devices.MouseDelta = new Vector2(20, 10);
        Assert.Equal(new Vector2(3, 1.5f), look.Value);
        // The override replaces the binding's own processors and is not added to them: a delta of
        // 20 and 10 gives 6 and -3, where it gave 3 and 1.5 before. The value follows at once,
        // without a frame in between.
        look.Bindings.Single(binding => binding.Path == "<Mouse>/delta").OverrideProcessors =
            "ScaleVector2(x=0.3,y=0.3),InvertVector2(invertX=false,invertY=true)";
        Assert.Equal(new Vector2(6, -3), look.Value);
        // With only the gamepad group let through, the mouse delta that is still set no longer
        // counts.
        _controls.bindingMask = InputBinding.MaskByGroup("Gamepad");
        Assert.Equal(Vector2.Zero, look.Value);
        _controls.Mobile.FreeLook.Bindings[0].OverrideProcessors = "Scale(factor=1.5)";
        Assert.Equal(new Vector2(1.5f), OnScreenMouse.GetTouchSensitivity(_controls.Mobile.FreeLook));
    }
}
