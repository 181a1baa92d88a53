using System.Numerics;
using Engine.Desktop.Devices;
using Engine.Desktop.Drawing;
using Engine.Input;
using Engine.Rendering;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>The one window: shows scenes, and fills the input devices.</summary>
public sealed class Window : IDisposable
{
    readonly Renderer renderer;
    bool caught;

    public Window(string title, int width, int height, string? fontFile = null, bool waitsForScreen = true)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | (waitsForScreen ? ConfigFlags.VSyncHint : 0));
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException(
                "No window could be opened. The game needs a display and OpenGL 3.3; without a display, './play' starts a virtual one, and '--headless' needs none.");
        Raylib.SetExitKey(KeyboardKey.Null);
        Gl.Load();
        renderer = new Renderer(fontFile);
    }

    public int Width => Math.Max(1, Raylib.GetRenderWidth());
    public int Height => Math.Max(1, Raylib.GetRenderHeight());
    public bool WantsToClose => Raylib.WindowShouldClose();
    public FrameCost Cost => renderer.Cost;
    public static string Driver => Gl.Text(Gl.Renderer);

    /// <summary>Drawn by the processor: such machines get a cheaper picture.</summary>
    public static bool IsSoftware => Driver.Contains("llvmpipe", StringComparison.OrdinalIgnoreCase) || Driver.Contains("softpipe", StringComparison.OrdinalIgnoreCase);

    public void ReadInput(InputDevices devices)
    {
        Raylib.PollInputEvents();
        DeviceReader.Read(devices);
        if (devices.CapturesMouse == caught) return;
        caught = devices.CapturesMouse;
        if (caught) Raylib.DisableCursor();
        else Raylib.EnableCursor();
    }

    public void Draw(RenderScene scene, float time)
    {
        scene.Overlay.Size = new Vector2(Width, Height) * (720f / Height);
        renderer.Draw(scene, Width, Height, time);
    }

    public void SavePicture(string path) => Pictures.Save(path, Width, Height, Renderer.ReadWindow(Width, Height));

    public void Present() => Raylib.SwapScreenBuffer();

    public void SetFullscreen(bool on)
    {
        if (Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode) != on) Raylib.ToggleBorderlessWindowed();
    }

    public void Dispose()
    {
        renderer.Dispose();
        Raylib.CloseWindow();
    }
}
