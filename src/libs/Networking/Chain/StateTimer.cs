using Kestro.Routines;

namespace Kestro.Networking;

/// <summary>The time that a step of the chain has, in real seconds.</summary>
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
