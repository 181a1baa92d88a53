using System.Numerics;
using Engine.Rendering;

namespace Pexa.Meta.Quality;

/// <summary>Reduces the resolution if the latest frames were too slow, and never increases it again. It isn't used in
/// matches, where the window adapts the resolution to the frame times in both directions.</summary>
public sealed class AutoRenderScale
{
    readonly RenderSettings _render;
    readonly float[] _timings;
    readonly double _budget;
    int _frames;

    public AutoRenderScale(RenderSettings render, uint frameToAnalyze, uint targetFps)
    {
        _render = render;
        _timings = new float[frameToAnalyze];
        _budget = 1000.0 / targetFps;
        render.DynamicScale = Vector2.One;
    }

    /// <summary>The average time of a frame on the graphics card, in milliseconds.</summary>
    public double AvgGpuFrameTime { get; private set; }

    public float Scale => _render.DynamicScale.X;

    /// <summary>Must be called once in each frame.</summary>
    public void Tick()
    {
        if (++_frames < _timings.Length)
            return;
        _frames = 0;
        _render.GpuTimes.Latest(_timings);
        AvgGpuFrameTime = _timings.Average();
        if (AvgGpuFrameTime < _budget)
            return;
        var scale = Math.Max(RenderSettings.SmallestScale, (float)(_budget / AvgGpuFrameTime));
        if (scale <= Scale)
            _render.DynamicScale = new Vector2(scale);
    }
}
