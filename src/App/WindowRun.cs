/*
 * Opens the window, builds the run with its devices and repeats frames until the window closes or
 * the run is over. A steady run advances by 1/60 s a frame, a live one by the measured time. Each
 * pass hands the reading of input and the nested Draw to run.Frame as callbacks. Draw shares
 * shots, start and last with the loop, so what it takes from shots also decides when a steady run
 * ends.
 */
using System.Diagnostics;
using Engine.Content;
using Engine.Desktop;
using Engine.Desktop.Devices;
using Engine.Desktop.Drawing;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;

namespace Pexa.App;

/// <summary>Runs the program in a window. Usually it follows the real clock; when pictures are wanted it goes in even
/// steps, so that slow machines give the same pictures.</summary>
static class WindowRun
{
    const float LongestFrame = 0.1f;

    public static int Play(Options options)
    {
        var hasJourney = options.Input != null && JourneyRuns.LinesOf(options).Any(line => !line.IsTimed);
        // Live overrules the rest. Otherwise shots make a run steady, and so does a journey with
        // an untimed line, unless For is set. A journey with For and no shots therefore follows
        // the real clock.
        var steady = !options.Live && (options.Shots.Count > 0 || (hasJourney && options.For == null));
        var content = ContentFolder.Find(options.Content);
        if (options.Menus && !steady)
            HeadStart.Begin(content);
        if (options.GraphicsCard)
            SoftwareDriver.IsUsed = false;
        var remembersWindow = !steady && !options.NeedsItsSize && options.IsPlayed;
        var opened = new WindowShape(WindowMode.Window, options.Size.width, options.Size.height);
        using var window = new Window(
            options.Render,
            "Pexa",
            remembersWindow ? LastWindow.Read() : opened,
            !steady,
            content.PathOf("fonts/Fredoka_600SemiBold.ttf"),
            content.PathOf("fonts/Nunito_800ExtraBold.ttf")
        )
        {
            FirstShape = remembersWindow ? new WindowShape(WindowMode.Borderless) : opened,
            Icon = Path.Combine(AppContext.BaseDirectory, "pexa.png"),
            Changed = remembersWindow ? LastWindow.Remember : null,
        };
        var start = options.Menus && !steady ? new StartPicture(window) : null;
        start?.Show(0.05f);
        // These are disposed in reverse order: the subscription, the sound device and the pad go
        // before the run, and the window goes last.
        using var run = new Run(options, window, start == null ? null : start.Show);
        using var pad = run.Journey == null ? null : new ScriptedPad(window, run.Input);
        using var sound = options.Record == null ? new SoundDevice(run.Sound) : null;
        if (sound != null)
            run.Host.Add(sound);
        // Sorted because Draw looks only at the first shot and removes from the front.
        var shots = options.Shots.OrderBy(shot => shot.Time).ToList();
        var started = Stopwatch.GetTimestamp();
        var last = started;
        var frames = new List<double>();
        if (!steady)
            run.Host.Clock = () => Stopwatch.GetElapsedTime(started).TotalSeconds;
        var usedAt = 0.0;
        using var watching = run.Input.Events.Subscribe(_ => usedAt = run.Host.RealTime);
        Action<InputDevices> read = pad == null ? window.ReadInput : pad.Read;
        Action draw = Draw;
        while (!window.WantsToClose && !run.IsOver)
        {
            var delta = steady ? 1f / 60 : DeltaBetween(last, Stopwatch.GetTimestamp());
            // Keeps the whole duration, unlike delta: a stall of 2 s is listed as 2000 ms, while
            // the game moves on by 0.1 s.
            frames.Add(Stopwatch.GetElapsedTime(last).TotalMilliseconds);
            // Renewed before the frame's work, because Draw measures its CPU time from here.
            last = Stopwatch.GetTimestamp();
            window.Answer();
            run.Host.App.Focused = window.IsFocused;
            run.Host.App.Paused = window.IsHidden;
            run.Frame(delta, read, draw);
            window.KeepAwake(run.Host.App.KeepsScreenAwake(run.Host.RealTime - usedAt));
            run.Picture.EndFrame(delta);
            if (steady)
                run.KeepPace(last, delta);
            // Draw empties shots during run.Frame, so a run that only takes pictures ends in the
            // pass that takes the last one.
            if (steady && !hasJourney && shots.Count == 0 && options.For == null)
                break;
        }
        if (remembersWindow)
            LastWindow.Remember(window.Shape);
        run.CheckJourney();
        if (options.Systems)
            Console.Write(run.Stage.World.DescribeSystems()); // by now they have what they need, or never will
        if (frames.Count > 0 && options.For != null && !steady)
            Console.WriteLine(Describe(frames, window.Cost, options.Render.GpuTimes));
        return run.ExitCode;

        void Draw()
        {
            var now = run.Host.Time.UnscaledElapsed;
            // Several shots can fall due in one frame; they then save the same picture to
            // different files.
            for (; shots.Count > 0 && shots[0].Time <= now; shots.RemoveAt(0))
                run.WantedShots.Enqueue(shots[0].File);
            // Steady frames that nobody saves needn't be drawn.
            if (steady && run.WantedShots.Count == 0)
                return;
            // Returns before the queue is emptied, so shots that are due wait until the window is
            // visible again.
            if (window.IsHidden)
            {
                window.Rest();
                return;
            }
            // The start picture stays until some canvas has content. After that start is null, so
            // a picture that becomes empty later is drawn as it is.
            if (start != null && run.Picture.Canvases.All(canvas => canvas.Count == 0))
            {
                start.Show(1);
                return;
            }
            start = null;
            window.Draw(run.Picture, (float)now);
            while (run.WantedShots.TryDequeue(out var file))
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
                window.SavePicture(file);
                Console.WriteLine($"Saved {file}.");
            }
            // Covers the update and the drawing, but not Present, which may wait for the screen.
            options.Render.CpuTimes.Add((float)Stopwatch.GetElapsedTime(last).TotalMilliseconds);
            window.Present();
        }
    }

    /// <summary>Seconds of game time that pass from one time stamp to the next. After a stall, the game skips the
    /// rest.</summary>
    public static float DeltaBetween(long last, long now) =>
        Math.Min(LongestFrame, (float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);

    static string Describe(List<double> frames, FrameCost cost, FrameTimes gpu) =>
        $"{Measurements.Describe(frames)}; "
        + $"the last took {cost.Draws} draws of {cost.Triangles} triangles, prepared in {cost.Milliseconds:0.0} ms; "
        + $"the driver drew 95 of 100 within {gpu.Percentile(95):0.0} ms. "
        + $"Level: {cost.Level}; bodies: {cost.Bodies}; outlines: {cost.Outlines}; shadows: {cost.Shadows}.";
}
