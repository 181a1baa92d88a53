using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Desktop.Devices;
using Engine.Desktop.Drawing;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>The window of the game: shows scenes, and reads the input devices.</summary>
public sealed class Window : IGameWindow, IDisposable
{
    const float SlowFrame = 0.030f,
        FastFrame = 0.019f,
        SmallestScale = 0.6f;

    const string Remedy =
        "The game needs a display and OpenGL 3.3. With DISPLAY unset './play' starts a virtual one, and '--headless' needs none.";

    static nint display;

    readonly Renderer renderer;
    readonly bool adapts;
    RenderScene? fitted;
    bool caught,
        wasToldToClose;
    long started,
        presented,
        wokeScreen;
    float usual = 0.02f;
    int sinceChange;

    public Window(
        RenderSettings settings,
        string title,
        int width,
        int height,
        bool waitsForScreen = true,
        params string[] fontFiles
    )
    {
        if (!HasDisplay())
            throw new InvalidOperationException(
                $"The display '{Environment.GetEnvironmentVariable("DISPLAY")}' can't be reached. {Remedy}"
            );
        NativeHeap.Configure();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.SetConfigFlags(
            ConfigFlags.ResizableWindow | (waitsForScreen ? ConfigFlags.VSyncHint | ConfigFlags.HiddenWindow : 0)
        );
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException($"No window could be opened. {Remedy}");
        Raylib.SetExitKey(KeyboardKey.Null);
        Gl.Load();
        Device.Graphics = new GraphicsFacts(Driver, Gl.Text(Gl.Version), 0, 33);
        renderer = new Renderer(settings, isLive: waitsForScreen, fontFiles);
        adapts = waitsForScreen;
        var monitor = Raylib.GetCurrentMonitor();
        ScreenSize = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        FirstSize = (width, height);
        Shown = (WindowMode.Window, width, height);

        // A run in even steps may take pictures that are larger than the screen. A window for a person must fit it.
        if (!waitsForScreen || ScreenSize.Width <= 0)
            return;
        FirstSize = (Math.Min(width, ScreenSize.Width), Math.Min(height, ScreenSize.Height));
        Show(WindowMode.Window, FirstSize.Width, FirstSize.Height);
    }

    /// <summary>Opens a connection to the display, because the window library crashes if there is none. The connection
    /// stays open: a virtual display restarts when its last connection closes, which the library does not survive
    /// either.</summary>
    static bool HasDisplay() => !OperatingSystem.IsLinux() || (display = OpenDisplay(0)) != 0;

    [DllImport("libX11.so.6", EntryPoint = "XOpenDisplay")]
    static extern nint OpenDisplay(nint name);

    [DllImport("libX11.so.6", EntryPoint = "XResetScreenSaver")]
    static extern int ResetScreenSaver(nint display);

    [DllImport("libX11.so.6", EntryPoint = "XFlush")]
    static extern int Flush(nint display);

    [DllImport("kernel32.dll")]
    static extern uint SetThreadExecutionState(uint needs);

    public int Width => Math.Max(1, Raylib.GetRenderWidth());
    public int Height => Math.Max(1, Raylib.GetRenderHeight());
    public (int Width, int Height) ScreenSize { get; }

    /// <summary>None in a run in even steps, which has to offer the same on every machine.</summary>
    public IReadOnlyList<(int Width, int Height)> ScreenSizes =>
        field ??= adapts ? [.. ScreenModes.Read(display).Distinct()] : [];
    public (int Width, int Height) FirstSize { get; }
    public WindowMode FirstMode { get; init; }

    /// <summary>The mode and size that were asked for last.</summary>
    public (WindowMode Mode, int Width, int Height) Shown { get; private set; }
    public bool WantsToClose => wasToldToClose || Raylib.WindowShouldClose();
    public bool IsFocused => Raylib.IsWindowFocused();
    public bool IsHidden => Raylib.IsWindowMinimized() || Raylib.IsWindowHidden();
    public FrameCost Cost => renderer.Cost;
    public RenderSettings Settings => renderer.Settings;
    public static string Driver => Gl.Text(Gl.Renderer);

    /// <summary>Answers the system while the game is too busy to read input. Without it, the system would offer the
    /// player to end a program that hangs.</summary>
    public void Answer()
    {
        Raylib.PollInputEvents();
        // The library forgets the wish when it is asked the next time.
        wasToldToClose |= Raylib.WindowShouldClose();
    }

    public void ReadInput(InputDevices devices)
    {
        DeviceReader.Read(devices);
        if (devices.Clipboard is not SystemClipboard)
            devices.Clipboard = new SystemClipboard();
        Device.Screen = (Width, Height);
        Device.HasGamepad = Array.Exists(devices.Gamepads, pad => pad.Connected);
        if (devices.CapturesMouse == caught)
            return;
        caught = devices.CapturesMouse;
        if (caught)
            Raylib.DisableCursor();
        else
            Raylib.EnableCursor();
    }

    /// <summary>Tells a scene the size of the window. Drawing does so too, but layouts need the size before the first
    /// picture.</summary>
    public void Fit(RenderScene scene)
    {
        fitted = scene;
        scene.Instant = renderer;
        scene.Screen = new Vector2(Width, Height);
        scene.Overlay.Size = scene.Screen * (720f / Height);
    }

    public void Draw(RenderScene scene, float time)
    {
        started = Stopwatch.GetTimestamp();
        Fit(scene);
        scene.Prepare();
        renderer.Draw(scene, Width, Height, time);
    }

    public void SavePicture(string path) => Pictures.Save(path, Width, Height, Renderer.ReadWindow(Width, Height));

    public void Present()
    {
        Raylib.SwapScreenBuffer();
        if (!adapts)
            return;
        if (Settings.AdaptsScale)
            Adapt((float)Stopwatch.GetElapsedTime(started).TotalSeconds);
        if (Settings.TargetFrameRate > 0)
            Pace(Stopwatch.Frequency / Settings.TargetFrameRate);
    }

    /// <summary>Waits until the next frame is due. The time is counted from when the last frame was due, so that
    /// sleeping too long is made up for.</summary>
    void Pace(long length)
    {
        var now = Stopwatch.GetTimestamp();
        presented = Math.Max(presented + length, now - length / 2);
        if (presented > now)
            Thread.Sleep(Stopwatch.GetElapsedTime(now, presented));
    }

    /// <summary>Keeps the screen from going to sleep. Call it in every frame while somebody plays.</summary>
    public void KeepAwake()
    {
        const uint needsDisplay = 2;
        if (Stopwatch.GetElapsedTime(wokeScreen).TotalSeconds < 1)
            return;
        wokeScreen = Stopwatch.GetTimestamp();
        if (OperatingSystem.IsWindows())
            _ = SetThreadExecutionState(needsDisplay);
        else if (display != 0)
            _ = (ResetScreenSaver(display), Flush(display));
    }

    /// <summary>Makes the picture smaller on machines that draw too slowly, and larger again when there is
    /// time.</summary>
    void Adapt(float seconds)
    {
        usual += (Math.Min(seconds, 0.2f) - usual) * 0.08f;
        if (++sinceChange < 30)
            return;
        var now = MathF.Min(Settings.Scale, Settings.DynamicScale.Y);
        // With a low target frame rate, each frame has more time.
        var patience = Settings.TargetFrameRate is > 0 and < 40 and var rate ? 40f / rate : 1;
        var step =
            usual > SlowFrame * patience ? -0.1f
            : usual < FastFrame * patience && sinceChange > 240 ? 0.1f
            : 0;
        var wanted = Math.Clamp(now + step, MathF.Min(now, SmallestScale), 1);
        if (wanted != now)
        {
            Settings.DynamicScale = new Vector2(wanted);
            sinceChange = 0;
        }
    }

    /// <summary>Lets a window for a person appear. Until then it is hidden, so that nobody sees it change to the mode and
    /// size that it will keep.</summary>
    public void Appear()
    {
        AwaitSize();
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
    }

    public void Show(WindowMode mode, int width, int height)
    {
        if (mode == WindowMode.Borderless)
            (width, height) = ScreenSize;
        if (Shown == (mode, width, height))
            return;
        Toggle(Shown.Mode);
        Shown = (mode, width, height);

        var corner = Raylib.GetMonitorPosition(Raylib.GetCurrentMonitor());
        Raylib.SetWindowSize(width, height);
        Raylib.SetWindowPosition(
            (int)corner.X + Math.Max(0, ScreenSize.Width - width) / 2,
            (int)corner.Y + Math.Max(0, ScreenSize.Height - height) / 2
        );
        Toggle(mode);
        if (!adapts)
            AwaitSize();
    }

    /// <summary>Waits until the window has its new size. A run in even steps may neither read input nor draw, so it
    /// would not notice the change.</summary>
    void AwaitSize()
    {
        var wanted = (Shown.Width, Shown.Height);
        for (var tries = 0; tries < 50 && (Width, Height) != wanted; tries++)
        {
            Thread.Sleep(10);
            Raylib.PollInputEvents();
        }
        // The driver gives the picture its new size only at a swap.
        Raylib.SwapScreenBuffer();
        if (fitted != null)
            Fit(fitted);
    }

    /// <summary>Sets whether frames wait for the screen. A window that was opened for a run in even steps never
    /// waits.</summary>
    public void WaitForScreen(bool waits)
    {
        if (waits && adapts)
            Raylib.SetWindowState(ConfigFlags.VSyncHint);
        else
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
    }

    /// <summary>Changes from a plain window to the mode, or back.</summary>
    static void Toggle(WindowMode mode)
    {
        if (mode == WindowMode.Fullscreen)
            Raylib.ToggleFullscreen();
        else if (mode == WindowMode.Borderless)
            Raylib.ToggleBorderlessWindowed();
    }

    public void Dispose()
    {
        renderer.Dispose();
        Raylib.CloseWindow();
    }
}
