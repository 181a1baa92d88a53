namespace Kestro.UI.Base;

public interface IUpdateTimerTarget
{
    void UpdateByTimer();
}

/// <summary>Calls its target in the first frame of each whole second, so that all clocks on a screen change
/// together.</summary>
public sealed class UpdateTimerSync(IUpdateTimerTarget target)
{
    int _seconds;

    public void Update(float time)
    {
        var seconds = (int)MathF.Floor(time);
        if (seconds <= _seconds)
            return;
        _seconds = seconds;
        target.UpdateByTimer();
    }
}

/// <summary>Calls its target whenever a period has passed. Time beyond the period is not carried over.</summary>
public sealed class UpdateTimer(float updateTime, IUpdateTimerTarget target)
{
    float _counter;

    public void Update(float deltaTime)
    {
        _counter += deltaTime;
        if (_counter < updateTime)
            return;
        _counter = 0;
        target.UpdateByTimer();
    }
}
