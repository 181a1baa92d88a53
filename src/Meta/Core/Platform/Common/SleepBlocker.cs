using Engine.Modeling;

namespace Pexa.Meta.Platform.Common;

public interface ISleepBlocker
{
    /// <summary>Keeps the screen on until all blocks are disposed, in any order.</summary>
    IDisposable Block();
}

public sealed class SleepBlocker(AppState app) : ISleepBlocker
{
    int _blocks;
    int _timeoutBefore;

    public IDisposable Block()
    {
        if (_blocks++ == 0)
            _timeoutBefore = app.SleepTimeout;
        app.SleepTimeout = AppState.NeverSleep;
        return Disposable.Create(() =>
        {
            if (--_blocks == 0)
                app.SleepTimeout = _timeoutBefore;
        });
    }
}
