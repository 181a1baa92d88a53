/*
 * Holds console commands that act on the running game, or request a server's log. Fields marked
 * with Variable are the arguments that Execute reads. Most commands hand them to another service;
 * the memory command instead keeps its blocks until Dispose.
 */
using Pexa.Messages;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("System/RestartGame")]
public sealed class RestartGameCheat(IGameRestarter restarter) : ConsoleCommand
{
    public override void Execute() => restarter.Restart("Restart Game Cheat");
}

/// <summary>Sets the number of worker threads. A number below 1 restores the default.</summary>
[ExecutableCommand("System/Change worker count")]
public sealed class SetWorkerCountCommand : ConsoleCommand
{
    /// <summary>
    /// Starts at 0, so running the command without a number restores the default.
    /// </summary>
    [Variable("Count")]
    public int Count;

    public override void Execute()
    {
        if (Count < 1)
            Workers.Reset();
        else
            Workers.Count = Count;
    }
}

/// <summary>Allocates memory, and keeps it until the scene ends.</summary>
[ExecutableCommand("Client/Crash/Allocate trash memory")]
public sealed class AllocateTrashMemoryCommand : PrintingCommand
{
    const int Megabyte = 1 << 20;
    /// <summary>
    /// The largest size whose byte count fits in an int: 2047 MB is 2,146,435,072 bytes, while 2048
    /// MB would overflow the multiplication in Execute.
    /// </summary>
    const int MaxMegabytes = 2047;

    [Variable("Number of megabytes to add")]
    public int MegabytesCount = 512;

    /// <summary>
    /// These references stop the garbage collector from freeing the blocks. Runs add up: two with
    /// the default of 512 hold 1 GB.
    /// </summary>
    readonly List<byte[]> _blocks = [];

    public override void Execute()
    {
        if (MegabytesCount is < 1 or > MaxMegabytes)
            throw new CommandArgumentException($"Number of megabytes to add takes a number from 1 to {MaxMegabytes}.");

        // The block is filled, because the operating system only provides memory that has been written to.
        var block = new byte[MegabytesCount * Megabyte];
        Array.Fill(block, byte.MaxValue);
        _blocks.Add(block);
    }

    /// <summary>
    /// Only drops the references; the memory is freed when the garbage collector next reclaims it.
    /// </summary>
    public override void Dispose() => _blocks.Clear();
}

[ExecutableCommand("Client/Crash/Force crash")]
public sealed class ForceCrashCommand : ConsoleCommand
{
    [Variable("Crash command")]
    public ForcedCrashKind Command;

    public override void Execute() => ForcedCrash.Cause(Command);
}

[ExecutableCommand("User/Get server log")]
public sealed class GetServerLogCheat : PrintingCommand
{
    [Variable("Environment name")]
    public string EnvName = "";

    [Variable("Server ID")]
    public long ServerId;

    [Variable("Log file name")]
    public string LogFile = "";

    /// <summary>
    /// Only publishes the request; fetching the log is left to whoever subscribes to the message.
    /// </summary>
    public override void Execute() =>
        MessageBroker.Default.Publish(new GetServerLogFileMessage(EnvName, LogFile, ServerId));
}
