/*
 * Plays a script of console commands in the built program and checks its exit code, its output and
 * the error file it leaves behind.
 */
namespace Pexa.Tests;

public class ConsoleRuns
{
    [Fact]
    public void The_same_exception_is_filed_once_and_a_forced_crash_ends_the_process()
    {
        using var game = new Game();
        var script = game.Write(
            "crash.txt",
            """
            start --tester
            run System/ThrowException
            run System/ThrowException
            pause 0.2
            run "Client/Crash/Force crash" "Crash command" FatalError
            pause 1
            """
        );

        var (code, output) = game.Run("--headless", "--input", script);

        Assert.NotEqual(0, code);
        Assert.Contains("A fatal error was asked for.", output);
        var errors = Directory.GetFiles(game.PathOf(""), "errors.txt", SearchOption.AllDirectories).Single();
        // The exception is thrown twice but may be filed once; Single also fails if the line is
        // missing.
        Assert.Single(File.ReadLines(errors), "MESSAGE: Exception cheat");
    }
}
