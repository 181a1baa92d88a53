/*
 * Reads the memory in use at intervals of unscaled time, writes it to a label and picks the
 * background colour from a table of thresholds. The application's low-memory event starts a
 * routine that takes over the background. The field _flash links the two: while it is set, OnFrame
 * leaves the colour alone and further events start no second routine.
 */
namespace Kestro.DevConsole;

/// <summary>Shows the memory in use in megabytes. The background changes colour as the value grows, and flashes when
/// the machine runs short of memory.</summary>
public class RuntimeMemoryView : SceneBehaviour
{
    AppState? _app;
    Routine? _flash;
    /// <summary>
    /// The largest float passes the interval check in the first frame, so a value is shown without
    /// waiting.
    /// </summary>
    float _timer = float.MaxValue;

    /// <summary>Background colours by ascending amount of memory, beginning with 0.</summary>
    public ColorByMemoryAmount[] ColorSettings { get; set; } = [];
    public Color FlashColor { get; set; }
    public Graphic Background { get; set; } = null!;
    public Label Value { get; set; } = null!;
    public float UpdateTime { get; set; } = 0.5f;
    public float FlashingTime { get; set; } = 3;
    public float FlashingPeriod { get; set; } = 0.5f;

    public void OnLowMemory()
    {
        if (IsRunning && FlashingTime > 0)
            _flash ??= StartRoutine(Flash());
    }

    protected override void OnStart()
    {
        _app = GameHost.Current!.App;
        _app.LowMemory += OnLowMemory;
    }

    protected override void OnFrame(in FrameTime time)
    {
        _timer += time.UnscaledDelta;
        if (_timer <= UpdateTime)
            return;
        _timer = 0;
        var megabytes = RuntimeMemoryInfo.GetRuntimeMemory();
        Value.Set((long)megabytes);
        // Last takes the highest step reached: with steps at 0, 200 and 400, a reading of 250 gets
        // the colour of 200. It throws if no step matches, hence the need for a step at 0.
        if (_flash == null)
            Background.Color = ColorSettings.Last(step => step.MemoryInMB <= megabytes).AssociatedColor;
    }

    protected override void OnLateFrame(in FrameTime time) => Object.SiblingIndex = int.MaxValue;

    /// <summary>
    /// With the field cleared, OnFrame colours the background again, and a later event can start a
    /// new routine.
    /// </summary>
    protected override void OnDisabled() => _flash = null;

    protected override void OnDestroyed() => _app?.LowMemory -= OnLowMemory;

    System.Collections.IEnumerator Flash()
    {
        var normalColor = Background.Color;
        for (var elapsed = 0f; elapsed < FlashingTime; )
        {
            elapsed += GameHost.Current!.Time.UnscaledDelta;
            // The weight swings between 0 and 1. With a period of 0.5 seconds it is 1, the full
            // flash colour, after 0.125 seconds, and 0 after 0.375.
            Background.Color = Color.Lerp(
                normalColor,
                FlashColor,
                0.5f + 0.5f * MathF.Sin(elapsed * MathF.Tau / FlashingPeriod)
            );
            yield return null;
        }
        // The normal colour is not put back here; OnFrame does that at its next reading.
        _flash = null;
    }

    public sealed record ColorByMemoryAmount(ulong MemoryInMB, Color AssociatedColor);
}

public sealed class ConsoleMemoryView : RuntimeMemoryView
{
    protected override void OnAwake()
    {
        if (!RuntimeMemoryInfo.IsSupported)
            Object.Active = false;
    }
}
