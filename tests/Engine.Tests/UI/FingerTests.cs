/*
 * Plays several fingers on a simulated screen and checks that a control stays with the finger that
 * pressed it. Touch writes one finger's state into the screen's devices and runs a frame, so a
 * gesture is a sequence of Touch calls and their order decides which finger came first. The other
 * fingers keep their last state until a Touch names them.
 */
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
    /// <summary>
    /// Takes x and y from the middle of the screen with y upwards, while finger positions grow
    /// downwards, so (0, 100) becomes (500, 150).
    /// </summary>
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
        // The track runs from -100 to 100, so the finger at 50 gives (50 + 100) / 200 = 0.75.
        Assert.Equal((1, 0.75f, ControlState.Normal), (clicks, slider.Value, button.State));
        Touch(screen, 0, 50, 0, down: false);
        // This press starts on the button, which spans 260 to 340, and ends at 400 outside it, so
        // it must not count as a click.
        Touch(screen, 0, 300, 0);
        Touch(screen, 0, 400, 0, down: false);
        Assert.Equal((1, 0.75f), (clicks, slider.Value));
    }

    [Fact]
    public void Each_stick_on_the_screen_follows_the_finger_that_came_first()
    {
        using var screen = new Screen();
        var left = Stick(-250);
        var right = Stick(250);

        Touch(screen, 0, -400, -100);
        Touch(screen, 1, 400, -100);
        // Finger 2 lands in the left area after finger 0, so neither its moves nor its release may
        // disturb the left stick.
        Touch(screen, 2, -300, 100);
        Touch(screen, 0, -200, -100);
        Touch(screen, 1, 400, 100);
        Touch(screen, 2, -480, 100);
        Touch(screen, 2, -480, 100, down: false);
        Assert.Equal((Vector2.UnitX, Vector2.UnitY), (left.Direction, right.Direction));
        Touch(screen, 0, -200, -100, down: false);
        Assert.Equal((Vector2.Zero, Vector2.UnitY), (left.Direction, right.Direction));

        Joystick Stick(float x)
        {
            var area = screen.Add("Area", new Vector2(500));
            area.AnchoredPosition = new Vector2(x, 0);
            area.Object.Add<Box>();
            var stick = area.Object.Add<FloatingJoystick>();
            stick.Base = screen.Add("Base", new Vector2(128), area.Object);
            stick.Handle = screen.Add("Handle", new Vector2(64), stick.Base.Object);
            return stick;
        }
    }
}
