namespace Pexa.Meta.Cheats;

/// <summary>A command that shows its result in the console, so the console stays open.</summary>
public abstract class PrintingCommand : ConsoleCommand
{
    protected PrintingCommand() => ClosesAfterExecute = false;
}
