using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine.Hosting;

public enum ForcedCrashKind
{
    AccessViolation,
    FatalError,
    Abort,
    PureVirtualFunction,
    RuntimeAbort,
}

/// <summary>Ends the process in ways that no handler can catch, to test how the next start deals with it.</summary>
public static class ForcedCrash
{
    /// <summary>An address without memory. It is too far from zero to be taken for a null reference.</summary>
    const nint Nowhere = -4096;

    public static void Cause(ForcedCrashKind kind)
    {
        switch (kind)
        {
            case ForcedCrashKind.AccessViolation:
                Marshal.WriteInt32(Nowhere, 0);
                break;
            case ForcedCrashKind.FatalError:
                Environment.FailFast("A fatal error was asked for.");
                break;
            case ForcedCrashKind.Abort:
                Process.GetCurrentProcess().Kill();
                break;
            case ForcedCrashKind.PureVirtualFunction:
                Marshal.GetDelegateForFunctionPointer<Action>(Nowhere)();
                break;
            case ForcedCrashKind.RuntimeAbort:
                var thread = new Thread(() => throw new InvalidOperationException("A crash was asked for."));
                thread.Start();
                thread.Join();
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(kind));
        }
    }
}
