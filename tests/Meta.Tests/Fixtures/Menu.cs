/*
 * Runs the menu services and a user interface in one host, without a Session or servers. Time
 * passes only in Frames, which the constructor calls once and which taps and clicks call for
 * themselves. Input is set on Devices, and each frame runs between its Announce and NextFrame. The
 * parts share the container in Services, which must have all its bindings before it starts.
 */
using System.Numerics;
using Engine.Audio;
using Engine.Content;
using Engine.Hosting;
using Engine.Injection;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Installers;

namespace Pexa.Meta.Tests;

/// <summary>The basic services of the menus, wired as in the game, on a screen of 1000 by 500 points.</summary>
sealed class Menu : IDisposable
{
    readonly GameHost _host = new() { Strict = true };

    public Menu(Action<Container>? bind = null)
    {
        Log.Quiet = true;
        UI = new UserInterface(new RenderScene { Screen = new Vector2(1000, 500) }, Devices, ContentFolder.Find());
        UI.Stage.Strict = true;
        Canvas = UI.Stage.Create("Canvas").Add<Canvas>();
        Canvas.ReferenceSize = UI.Stage.Picture.Screen;
        Services.Given(UI);
        Services.Given(new SoundMixer());
        Services.Install<MenuServicesInstaller>(new ViewLibrary(UI, MenuServicesInstaller.ViewAssemblies));
        // The caller's bindings come after the menus' own and before the start.
        bind?.Invoke(Services);
        Services.Start();
        _host.Add(Services);
        _host.Add(UI);
        Frames();
    }

    public InputDevices Devices { get; } = new();
    public GamepadState Pad => Devices.Gamepads[0];
    public Container Services { get; } = new("Menu");
    public UserInterface UI { get; }
    public Canvas Canvas { get; }
    public long Frame => _host.FrameCount;

    public SceneObject Add(string name, float x = 0, SceneObject? parent = null)
    {
        var made = UI.Stage.Create(name, parent ?? Canvas.Object);
        made.Add<RectTransform>().AnchoredPosition = new Vector2(x, 0);
        return made;
    }

    /// <summary>Runs frames of an eighth of a second each, which adds up without rounding.</summary>
    public void Frames(int count = 1)
    {
        for (; count > 0; count--)
        {
            Devices.Announce();
            _host.RunFrame(0.125f);
            Devices.NextFrame();
        }
    }

    public void Tap(Key key) => Tap(down => Devices.Set(key, down));

    public void Tap(PadButton button)
    {
        Pad.Connected = true;
        Tap(down => Pad.Set(button, down));
    }

    public void Click(float x)
    {
        // Counts x from the middle of the screen, which is at 500, 250: Click(100) presses at 600,
        // 250.
        Devices.MousePosition = new Vector2(500 + x, 250);
        Tap(down => Devices.Set(MouseButton.Left, down));
    }

    void Tap(Action<bool> set)
    {
        set(true);
        // Two frames pressed and two released make a tap last half a second of game time.
        Frames(2);
        set(false);
        Frames(2);
    }

    public void Dispose()
    {
        UI.Dispose();
        Services.Dispose();
        _host.Dispose();
    }
}
