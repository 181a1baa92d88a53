using System.Reactive.Disposables;
using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>Runs actions when the server's clock reaches their time. The server's lock is held while they
/// run.</summary>
sealed class ServerTimers : IDisposable
{
    // The clock is polled, because it may be set to another time at any moment.
    static readonly TimeSpan PollInterval = TimeSpan.FromMilliseconds(50);

    readonly ServerClock _clock;
    readonly Lock _gate;
    readonly Timer _timer;
    readonly HashSet<Entry> _waiting = [];

    sealed class Entry(long time, Action action)
    {
        public long Time => time;
        public Action Action => action;
    }

    public ServerTimers(ServerClock clock, Lock gate)
    {
        _clock = clock;
        _gate = gate;
        _timer = new Timer(_ => RunDue(), null, PollInterval, PollInterval);
    }

    public IDisposable After(TimeSpan delay, Action action) => At(_clock.Now + (long)delay.TotalMilliseconds, action);

    /// <returns>Cancels the action when it is disposed.</returns>
    public IDisposable At(long time, Action action)
    {
        var entry = new Entry(time, action);
        lock (_gate)
            _waiting.Add(entry);
        return Disposable.Create(() =>
        {
            lock (_gate)
                _waiting.Remove(entry);
        });
    }

    void RunDue()
    {
        // If the server is busy, the next poll tries again, so that timer threads don't pile up waiting for the lock.
        if (!_gate.TryEnter(PollInterval))
            return;
        try
        {
            var now = _clock.Now;
            foreach (var entry in _waiting.Where(entry => entry.Time <= now).OrderBy(entry => entry.Time).ToArray())
                if (_waiting.Remove(entry))
                    Run(entry);
        }
        finally
        {
            _gate.Exit();
        }
    }

    static void Run(Entry entry)
    {
        try
        {
            entry.Action();
        }
        catch (Exception error)
        {
            Log.Error($"A timer of the meta server failed: {error}");
        }
    }

    public void Dispose()
    {
        _timer.Dispose();
        lock (_gate)
            _waiting.Clear();
    }
}
