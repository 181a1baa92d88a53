/*
 * Writes the typed message to the log at the chosen level, or throws it as an exception.
 */
namespace Pexa.Meta.Cheats;

[ExecutableCommand("System/ThrowLogCheat")]
public sealed class ThrowLogCheat : PrintingCommand
{
    public enum LogType
    {
        Log,
        Warning,
        Error,
        Exception,
    }

    [Variable("Log type")]
    public LogType _type = LogType.Error;

    [Variable("Message")]
    public string _message = "Test";

    public override void Execute()
    {
        // Choosing Exception throws from within the switch, so Log.Write isn't reached and the
        // exception carries the message.
        var level = _type switch
        {
            LogType.Log => LogLevel.Info,
            LogType.Warning => LogLevel.Warning,
            LogType.Error => LogLevel.Error,
            LogType.Exception => throw new NullReferenceException(_message),
            _ => throw new ArgumentOutOfRangeException(nameof(_type)),
        };
        Log.Write(level, _message, null, null);
    }
}
