using System.Numerics;
using System.Reactive.Disposables;
using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Maths;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Tweens;
using Engine.UI;

namespace Engine.Tests;

public class FingerTests
{
    static void Touch(Screen screen, int finger, float x, float y, bool down = true)
    {
        screen.Devices.Fingers[finger].Position = new Vector2(500 + x, 250 - y);
        screen.Devices.Fingers[finger].IsDown = down;
        screen.Frame();
    }

    [Fact]
    public void One_finger_holds_a_slider_while_another_taps_and_leaves_nothing_lit()
    {
        using var screen = new Screen();
        var track = screen.Add("Slider", new Vector2(200, 40));
        track.Object.Add<Box>();
        var slider = track.Object.Add<Slider>();
        var key = screen.Add("Button", new Vector2(80));
        key.AnchoredPosition = new Vector2(300, 0);
        key.Object.Add<Box>();
        var (button, clicks) = (key.Object.Add<Button>(), 0);
        button.Clicked.Subscribe(_ => clicks++);

        Touch(screen, 0, -50, 0);
        Touch(screen, 1, 300, 0);
        Assert.Equal(ControlState.Pressed, button.State);
        Touch(screen, 0, 50, 0);
        Touch(screen, 1, 300, 0, down: false);
        Assert.Equal((1, 0.75f, ControlState.Normal), (clicks, slider.Value, button.State));
        Touch(screen, 0, 50, 0, down: false);
        Touch(screen, 0, 300, 0);
        Touch(screen, 0, 400, 0, down: false);
        Assert.Equal((1, 0.75f), (clicks, slider.Value));
    }

    [Fact]
    public void Each_stick_on_the_screen_follows_the_finger_that_came_first()
    {
        var devices = new InputDevices();
        var stage = new SceneStage(new RenderScene()) { Strict = true };
        stage.Create("Pointer").Add<PointerRouter>().Devices = devices;
        var (left, right) = (Stick(0), Stick(0.5f));
        var script = InputScript.Parse(
            "1 touch 0 100 400\n1 touch 1 900 400\n2 touch 2 200 200\n3 touch 0 300 400\n3 touch 1 900 200\n3 touch 2 0 200\n4 lift 0",
            "test"
        );
        for (var time = 1; time <= 3; time++)
            Frame(time);
        Assert.Equal((Vector2.UnitX, Vector2.UnitY), (left.Direction, right.Direction));
        Frame(4);
        Assert.Equal((Vector2.Zero, Vector2.UnitY), (left.Direction, right.Direction));

        void Frame(int time)
        {
            devices.NextFrame();
            script.Advance(devices, time);
            stage.Frame(default);
        }

        ScreenStick Stick(float from)
        {
            var area = stage.Create("Stick").Add<ScreenArea>();
            area.From = new Vector2(from, 0);
            area.To = new Vector2(from + 0.5f, 1);
            return area.Object.Add<ScreenStick>();
        }
    }
}
