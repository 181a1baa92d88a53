using System.Diagnostics;
using System.Numerics;
using Engine.Desktop.Devices;
using Engine.Desktop.Drawing;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>The window of the game: shows scenes, and reads the input devices.</summary>
public sealed unsafe class Window : IGameWindow, IDisposable
{
    const float SlowFrame = 0.030f,
        FastFrame = 0.019f,
        SmallestScale = 0.6f;

    /// <summary>The part of the screen that a window takes before it has a size of its own.</summary>
    const float UsualPart = 0.75f;

    const int UnseenFrameRate = 60;

    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly Renderer renderer;
    readonly DeviceReader reader;
    readonly bool adapts;
    RenderScene? fitted;
    WindowShape wanted;
    (int Width, int Height) windowed;
    long started,
        presented;
    float usual = 0.02f;
    int sinceChange;

    /// <param name="isLive">False for a run in even steps, which never waits for the screen, and whose pictures may be
    /// larger than it.</param>
    public Window(RenderSettings settings, string title, WindowShape shape, bool isLive, params string[] fontFiles)
    {
        NativeHeap.Configure();
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        Require(SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO));
        SDL_EnableScreenSaver();
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_Rect area;
        SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &area);
        adapts = isLive;
        const SDL_WindowFlags flags =
            SDL_WindowFlags.SDL_WINDOW_OPENGL
            | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
            | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        window = SDL_CreateWindow(title, (int)(area.w * UsualPart), (int)(area.h * UsualPart), flags);
        Require(window != null);
        windowed = PixelSize;
        context = SDL_GL_CreateContext(window);
        Require(context != null);
        Gl.Load();
        Device.Graphics = new GraphicsFacts(Driver, Gl.Text(Gl.Version), 0, 33);
        renderer = new Renderer(settings, isLive, fontFiles);
        reader = new DeviceReader(window);
        WaitForScreen(true);
        Show(shape);
    }

    static void Require(bool isDone)
    {
        if (!isDone)
            throw new InvalidOperationException(
                $"No window could be opened: {SDL_GetError()}. The game needs a display and OpenGL 3.3. "
                    + "With DISPLAY unset './play' starts a virtual one, and '--headless' needs none."
            );
    }

    /// <summary>Shows an error in a box of the system, which needs no window. Returns once it is closed.</summary>
    public static void ShowError(string message)
    {
        var lines = message.Replace(". ", ".\n"); // X11 wraps none
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, "Pexa", lines, null);
    }

    public int Width => PixelSize.Width;
    public int Height => PixelSize.Height;
    public (int Width, int Height) ScreenSize =>
        SDL_GetDesktopDisplayMode(Display) is var mode && mode != null ? SizeOf(*mode) : default;

    /// <summary>None in a run in even steps, which has to offer the same on every machine.</summary>
    public IReadOnlyList<(int Width, int Height)> ScreenSizes =>
        adapts ? [.. ScreenModes.Select(SizeOf).Distinct()] : [];

    public required WindowShape FirstShape { get; init; }

    /// <summary>The path of a PNG picture.</summary>
    public string Icon
    {
        init
        {
            var picture = SDL_LoadPNG(value);
            SDL_SetWindowIcon(window, picture);
            SDL_DestroySurface(picture);
        }
    }

    public WindowShape Shape =>
        wanted.Mode == WindowMode.Window ? new WindowShape(WindowMode.Window, Width, Height) : wanted;

    /// <summary>Called when the settings have changed the window.</summary>
    public Action<WindowShape>? Changed { get; init; }
    public bool WantsToClose { get; private set; }
    public bool IsFocused => Has(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);
    public bool IsHidden => Has(SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
    public FrameCost Cost => renderer.Cost;
    public RenderSettings Settings => renderer.Settings;
    public static string Driver => Gl.Text(Gl.Renderer);

    SDL_DisplayID Display => SDL_GetDisplayForWindow(window);

    (int Width, int Height) PixelSize
    {
        get
        {
            int width,
                height;
            SDL_GetWindowSizeInPixels(window, &width, &height);
            return (Math.Max(1, width), Math.Max(1, height));
        }
    }

    bool Has(SDL_WindowFlags any) => (SDL_GetWindowFlags(window) & any) != 0;

    SDL_DisplayMode[] ScreenModes
    {
        get
        {
            using var modes = SDL_GetFullscreenDisplayModes(Display);
            return [.. Enumerable.Range(0, modes?.Count ?? 0).Select(i => modes![i])];
        }
    }

    /// <summary>Under X11, a smaller mode of one of several monitors can end the program, and leave that monitor
    /// black.</summary>
    static bool CanChangeMode
    {
        get
        {
            using var displays = SDL_GetDisplays();
            return displays?.Count == 1 || SDL_GetCurrentVideoDriver() != "x11";
        }
    }

    static (int Width, int Height) SizeOf(SDL_DisplayMode mode) =>
        ((int)(mode.w * mode.pixel_density), (int)(mode.h * mode.pixel_density));

    /// <summary>Hears what the system reports about the window and the devices. Call it in each frame, and also while
    /// the game is too busy for frames: the system would offer the player to end a program that hangs.</summary>
    public void Answer()
    {
        SDL_Event report;
        while (SDL_PollEvent(&report))
        {
            WantsToClose |= report.Type == SDL_EventType.SDL_EVENT_QUIT;
            reader.Note(report);
        }
    }

    public void ReadInput(InputDevices devices)
    {
        reader.Read(devices);
        Device.Screen = PixelSize;
        Device.HasGamepad = Array.Exists(devices.Gamepads, pad => pad.Connected);
    }

    internal void ReadPads(InputDevices devices) => reader.ReadPads(devices);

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
        SDL_GL_SwapWindow(window);
        if (!adapts)
            return;
        if (Settings.AdaptsScale)
            Adapt((float)Stopwatch.GetElapsedTime(started).TotalSeconds);
        if (Settings.TargetFrameRate > 0)
            Pace(Settings.TargetFrameRate);
    }

    /// <summary>Takes the place of drawing while nobody sees the window.</summary>
    public void Rest() => Pace(UnseenFrameRate);

    /// <summary>Waits until the next frame is due. The time is counted from when the last frame was due, so that
    /// sleeping too long is made up for.</summary>
    void Pace(int frameRate)
    {
        var length = Stopwatch.Frequency / frameRate;
        var now = Stopwatch.GetTimestamp();
        presented = Math.Max(presented + length, now - length / 2);
        if (presented > now)
            Thread.Sleep(Stopwatch.GetElapsedTime(now, presented));
    }

    /// <summary>Sets whether the screen is kept from going to sleep.</summary>
    public void KeepAwake(bool isAwake) => _ = isAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();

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
        var wantedScale = Math.Clamp(now + step, MathF.Min(now, SmallestScale), 1);
        if (wantedScale != now)
        {
            Settings.DynamicScale = new Vector2(wantedScale);
            sinceChange = 0;
        }
    }

    public void Show(WindowShape shape)
    {
        if (wanted.Mode == WindowMode.Window && !Has(SDL_WindowFlags.SDL_WINDOW_HIDDEN))
            windowed = PixelSize;
        var fillsScreen = shape.Mode != WindowMode.Window;

        // Without a mode, the window covers the screen as it is. The first mode of a size is the one with most pictures a second.
        var mode = Array.Find(ScreenModes, mode => SizeOf(mode) == (shape.Width, shape.Height));
        var needsMode =
            shape.Mode == WindowMode.Fullscreen && mode.w > 0 && SizeOf(mode) != ScreenSize && CanChangeMode;
        wanted = needsMode ? shape : new WindowShape(shape.Mode);
        SDL_SetWindowFullscreenMode(window, needsMode ? &mode : null);
        SDL_SetWindowFullscreen(window, fillsScreen);
        SDL_ShowWindow(window);
        SDL_SyncWindow(window);
        if (!fillsScreen && Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED))
            SDL_RestoreWindow(window); // a maximised one would keep its size
        if (!fillsScreen)
            Place(shape.Width > 0 ? (shape.Width, shape.Height) : windowed);
        else if (!Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN))
            Place(ScreenSize); // without a window manager, as on a virtual display
        SDL_GL_SwapWindow(window); // only now the picture gets its new size
        if (fitted != null)
            Fit(fitted);
        Changed?.Invoke(Shape);
    }

    /// <summary>Gives the window a size and the middle of the screen. A window for a person is made to fit, with its
    /// title.</summary>
    void Place((int Width, int Height) size)
    {
        SDL_Rect area;
        int top,
            left,
            bottom,
            right;
        SDL_GetDisplayUsableBounds(Display, &area);
        SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
        var density = SDL_GetWindowPixelDensity(window);
        var (width, height) = ((int)(size.Width / density), (int)(size.Height / density));
        if (adapts)
        {
            width = Math.Min(width, area.w - left - right);
            height = Math.Min(height, area.h - top - bottom);
        }
        SDL_SetWindowSize(window, width, height);
        SDL_SetWindowPosition(
            window,
            area.x + left + Math.Max(0, area.w - left - right - width) / 2,
            area.y + top + Math.Max(0, area.h - top - bottom - height) / 2
        );
        SDL_SyncWindow(window);
    }

    /// <summary>Sets whether frames wait for the screen. A window that was opened for a run in even steps never
    /// waits.</summary>
    public void WaitForScreen(bool waits) => SDL_GL_SetSwapInterval(waits && adapts ? 1 : 0);

    public void Dispose()
    {
        renderer.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }
}
