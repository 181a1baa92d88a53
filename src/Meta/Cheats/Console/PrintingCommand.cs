namespace Pexa.Meta.Cheats;

/// <summary>What it does is seen in the console, which therefore stays open.</summary>
public abstract class PrintingCommand : ConsoleCommand
{
    protected PrintingCommand() => ClosesAfterExecute = false;
}
