/*
 * Throws a NullReferenceException out of Execute whenever the command runs.
 */
namespace Pexa.Meta.Cheats;

[ExecutableCommand("System/ThrowException")]
public sealed class ExceptionCheat : ConsoleCommand
{
    public override void Execute() => throw new NullReferenceException("Exception cheat");
}
