/*
 * Each frame with a renderer ticks a render scaler, which is created on the first such frame. Once
 * at least a second of frame time has added up, the scale and the average GPU time are printed and
 * the sum starts again.
 */
using Pexa.Meta.Quality;

namespace Pexa.Meta.Presenters.Settings;

/// <summary>
/// For developers: runs an <see cref="AutoRenderScale"/>, and shows its measurements and its scale each second.
/// </summary>
public sealed class GpuDebugUiData : SceneBehaviour
{
    AutoRenderScale? _scaler;
    float _seconds;

    public uint FramesToAnalyze { get; set; } = 30;
    public uint TargetFps { get; set; } = 60;
    public Label RenderScale { get; set; } = null!;
    public Label GpuTime { get; set; } = null!;

    protected override void OnFrame(in FrameTime time)
    {
        if (Stage.Picture.DrawnWith is not { } render)
            return;
        // The two numbers are passed by value just once, so changing them later has no effect.
        _scaler ??= new AutoRenderScale(render, FramesToAnalyze, TargetFps);
        _scaler.Tick();
        _seconds += time.Delta;
        if (_seconds < 1)
            return;
        _seconds = 0;
        RenderScale.Set(_scaler.Scale.ToString(CultureInfo.InvariantCulture));
        GpuTime.Set(_scaler.AvgGpuFrameTime.ToString("F2", CultureInfo.InvariantCulture));
    }
}
