/*
 * Tracks the highest tick count of the frames in NetworkDebugData and writes it to labels about
 * once a second, with the current values of the other figures. OnFrame runs its first two steps in
 * each frame and returns early until a second has passed. The labels must be assigned before that.
 */
using Engine.UI;

namespace Pexa.Client.Debugging;

/// <summary>Shows testers figures about connection and performance, updated once a second. Suspicious values are
/// red.</summary>
public sealed class NetworkDebugDataUi : SceneBehaviour
{
    const int AveragedFrames = 60;
    static readonly Color Alarm = new(1, 0, 0, 1);

    float _seconds;
    int _mostTicks;

    public Label Rtt { get; set; } = null!;
    public Label ResimCount { get; set; } = null!;
    public Label CommandAge { get; set; } = null!;
    public Label Gpu { get; set; } = null!;
    public Label Cpu { get; set; } = null!;
    public Label Entities { get; set; } = null!;

    protected override void OnFrame(in FrameTime time)
    {
        // Unscaled time keeps the display going at the same pace if the game's time is slowed.
        _seconds += time.UnscaledDelta;
        _mostTicks = Math.Max(_mostTicks, NetworkDebugData.ReSimCount); // only frames with a snapshot replay
        if (_seconds < 1)
            return;

        _seconds = 0;
        Rtt.Set((long)NetworkDebugData.RTT);
        // "7(0,2)" means at most 7 ticks in a frame, an input delay of 0 and a slack of 2. If no
        // tick was simulated, the old text stays.
        if (_mostTicks > 0)
            ResimCount.Text = $"{_mostTicks}({NetworkDebugData.InputDelay},{NetworkDebugData.TargetCommandSlack})";
        _mostTicks = 0;
        ResimCount.Color = NetworkDebugData.ResimBroken ? Alarm : Color.White;
        CommandAge.Set(NetworkDebugData.CommandAge);
        CommandAge.Color = NetworkDebugData.CommandAge < 1 ? Color.White : Alarm;
        Entities.Set(NetworkDebugData.EntityCount);
        // Without these settings there are no frame times to read, and both labels keep their
        // text.
        if (Stage.Picture.DrawnWith is not { } settings)
            return;
        Gpu.Text = Mean(settings.GpuTimes);
        Cpu.Text = Mean(settings.CpuTimes);
    }

    static string Mean(FrameTimes times)
    {
        Span<float> latest = stackalloc float[AveragedFrames];
        var sum = 0f;
        foreach (var milliseconds in latest[..times.Latest(latest)])
            sum += milliseconds;
        return $"{sum / AveragedFrames:f2}";
    }
}
