using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Measures how long the driver works on each frame. The results arrive a few frames late, without anybody
/// waiting for them.</summary>
sealed unsafe class GpuClock
{
    readonly uint[] queries = [.. Enumerable.Range(0, 4).Select(_ => Gl.Make(Gl.GenQueries))];
    long begun,
        read;
    bool isRunning;

    public void Begin(FrameTimes times)
    {
        for (; read < begun && Ask(Gl.QueryIsReady) != 0; read++)
            times.Add(Ask(Gl.QueryResult) / 1e6f);
        isRunning = begun - read < queries.Length;
        if (isRunning)
            Gl.BeginQuery(Gl.TimeElapsed, queries[begun++ % queries.Length]);
    }

    public void End()
    {
        if (isRunning)
            Gl.EndQuery(Gl.TimeElapsed);
    }

    ulong Ask(uint what)
    {
        ulong answer;
        Gl.GetQueryObjectui64v(queries[read % queries.Length], what, &answer);
        return answer;
    }
}
