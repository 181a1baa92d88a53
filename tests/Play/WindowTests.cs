using System.Diagnostics;
using System.Numerics;
using Engine.Desktop;
using Engine.Desktop.Devices;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using SDL;
using static SDL.SDL3;

namespace Pexa.Tests;

/// <summary>What a window does on a display without a window manager.</summary>
public sealed unsafe class WindowTests
{
    [Theory]
    [InlineData(WindowMode.Window, 9000, 9000)]
    [InlineData(WindowMode.Fullscreen, 9000, 9000)]
    [InlineData(WindowMode.Fullscreen, 123, 45)]
    [InlineData(WindowMode.Borderless, 0, 0)]
    public void A_size_that_the_screen_lacks_becomes_the_screen_s_own(WindowMode mode, int width, int height)
    {
        using var window = Open(new WindowShape(WindowMode.Window, 640, 360));
        Assert.Equal((640, 360), (window.Width, window.Height));

        window.Show(new WindowShape(mode, width, height));
        Assert.Equal(window.ScreenSize, (window.Width, window.Height));

        window.Show(new WindowShape(WindowMode.Window));
        var last = mode == WindowMode.Window ? window.ScreenSize : (640, 360);
        Assert.Equal(last, (window.Width, window.Height));
    }

    [Fact]
    public void A_gamepad_that_is_plugged_in_plays_until_it_is_pulled_out()
    {
        using var window = Open();
        var devices = new InputDevices();
        var pad = devices.Gamepads[0];
        Read();
        Assert.False(pad.Connected);

        using (var scripted = new ScriptedPad(window, devices))
        {
            devices.ScriptedPad.Connected = true;
            scripted.Update();
            Read();
            Assert.Equal((true, PadLayout.DualSense), (pad.Connected, pad.Layout));

            // A press that ends before the next frame counts as well.
            devices.ScriptedPad.LeftStick = Vector2.UnitY;
            Press(true);
            Press(false);
            Read();
            Assert.True(pad.WasPressed(PadButton.South));
            Assert.Equal(Vector2.UnitY, pad.LeftStick);
            Read();
            Assert.False(pad.IsDown(PadButton.South));

            Press(true);
            Read();
            Assert.True(pad.IsDown(PadButton.South));

            void Press(bool down)
            {
                devices.ScriptedPad.Set(PadButton.South, down);
                scripted.Update();
            }
        }
        Read();
        Assert.False(pad.Connected || pad.IsDown(PadButton.South));

        void Read()
        {
            devices.NextFrame();
            window.Answer();
            window.ReadInput(devices);
        }
    }

    [Fact]
    public void Keys_have_the_letters_of_the_player_s_layout()
    {
        var isVirtual = Environment.GetEnvironmentVariable("virtual_display") != null;
        Assert.SkipUnless(isVirtual && Game.IsDone(["setxkbmap", "de"]), "A person's keyboard keeps its layout.");
        try
        {
            using var window = Open();
            var devices = new InputDevices();
            window.ReadInput(devices);
            Key[] keys = [Key.Y, Key.Z, Key.Semicolon, Key.W, Key.Digit1, Key.Enter];
            Assert.Equal(["Z", "Y", "Ö", null, null, null], keys.Select(devices.LetterOf));
        }
        finally
        {
            Game.IsDone(["setxkbmap", "us"]);
        }
    }

    [Fact]
    public void A_hidden_window_does_not_keep_the_game_from_its_end()
    {
        using var window = Open();
        using (var all = SDL_GetWindows())
            SDL_HideWindow(all![0]);
        var started = Stopwatch.GetTimestamp();
        for (var frame = 0; frame < 6; frame++)
        {
            window.Answer();
            window.Rest();
        }
        Assert.True(window.IsHidden && !window.WantsToClose);
        Assert.InRange(Stopwatch.GetElapsedTime(started).TotalSeconds, 0.05, 5);

        var end = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_QUIT };
        SDL_PushEvent(&end);
        window.Answer();
        Assert.True(window.WantsToClose);
    }

    static Window Open(WindowShape shape = default)
    {
        Assert.SkipWhen(Game.LacksDisplay, "There is no display; ./test starts a virtual one.");
        string[] fonts = ["Fredoka_600SemiBold.ttf", "Nunito_800ExtraBold.ttf"];
        return new Window(
            new RenderSettings(),
            "Test",
            shape,
            isLive: true,
            [.. fonts.Select(font => Path.Combine(Game.Root, "content", "fonts", font))]
        )
        {
            FirstShape = shape,
        };
    }
}
