/*
 * Averages the frame rate over at least half a second of unscaled time: 31 frames in 0.51 seconds
 * are shown as 61.
 */
namespace Kestro.DevConsole;

public sealed class FpsCounter : SceneBehaviour
{
    const float Period = 0.5f;

    int _frames;
    float _seconds;

    public Label Value { get; set; } = null!;

    protected override void OnFrame(in FrameTime time)
    {
        _frames++;
        _seconds += time.UnscaledDelta;
        if (_seconds < Period)
            return;
        Value.Set((long)MathF.Round(_frames / _seconds), "0 'fps'");
        _frames = 0;
        _seconds = 0;
    }
}
