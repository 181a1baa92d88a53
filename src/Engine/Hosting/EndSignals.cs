using System.Reactive.Disposables;
using System.Runtime.InteropServices;

namespace Engine.Hosting;

/// <summary>Signals by which the system or the terminal ends the program: when the player logs out, by "kill", or by
/// Ctrl+C.</summary>
public static class EndSignals
{
    static readonly PosixSignal[] All = [PosixSignal.SIGTERM, PosixSignal.SIGHUP, PosixSignal.SIGINT];

    /// <summary>Until the result is disposed, such a signal only calls <paramref name="end"/>, on another thread. A
    /// second Ctrl+C ends the program at once, for those who don't want to wait.</summary>
    public static IDisposable Listen(Action end)
    {
        var isInterrupted = false;
        return new CompositeDisposable(All.Select(signal => PosixSignalRegistration.Create(signal, OnSignal)));

        void OnSignal(PosixSignalContext context)
        {
            context.Cancel = !isInterrupted || context.Signal != PosixSignal.SIGINT;
            isInterrupted |= context.Signal == PosixSignal.SIGINT;
            end();
        }
    }
}
