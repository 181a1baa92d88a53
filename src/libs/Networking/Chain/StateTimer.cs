using Kestro.Routines;

namespace Kestro.Networking;

/// <summary>Time-out of a state, in seconds of real time.</summary>
sealed class StateTimer
{
    Routine? _routine;

    public void Start(float seconds, Action timeIsUp)
    {
        Stop();
        _routine = Routiner.GoDelayed(timeIsUp, seconds);
    }

    public void Stop()
    {
        Routiner.Stop(_routine);
        _routine = null;
    }
}
