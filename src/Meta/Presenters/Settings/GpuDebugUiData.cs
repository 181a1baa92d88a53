using Pexa.Meta.Quality;

namespace Pexa.Meta.Presenters.Settings;

/// <summary>For developers: runs an <see cref="AutoRenderScale"/>, and shows each second what it has found and done.</summary>
public sealed class GpuDebugUiData : SceneBehaviour
{
    AutoRenderScale _scaler = null!;
    float _seconds;

    public uint FramesToAnalyze { get; set; } = 30;
    public uint TargetFps { get; set; } = 60;
    public Label RenderScale { get; set; } = null!;
    public Label GpuTime { get; set; } = null!;

    /// <param name="render">None where the command line has said how to draw.</param>
    public void SetDependency(RenderSettings? render = null) =>
        _scaler = new AutoRenderScale(render ?? new(), FramesToAnalyze, TargetFps);

    protected override void OnFrame(in FrameTime time)
    {
        _scaler.Tick();
        _seconds += time.Delta;
        if (_seconds < 1)
            return;
        _seconds = 0;
        RenderScale.Set(_scaler.Scale.ToString(CultureInfo.InvariantCulture));
        GpuTime.Set(_scaler.AvgGpuFrameTime.ToString("F2", CultureInfo.InvariantCulture));
    }
}
