namespace Kestro.DevConsole;

/// <summary>A command of the console. Its class has an <see cref="ExecutableCommandAttribute"/> or a
/// <see cref="SettingCommandAttribute"/>. Its public fields marked with <see cref="VariableAttribute"/> can be edited
/// in the console, and their values are saved between runs. After field X has changed, a method named
/// OnVariableChanged_X is called if there is one.</summary>
public abstract class ConsoleCommand : IDisposable
{
    /// <summary>Whether the console closes after the command has run, so that testers can see its effect.</summary>
    public bool ClosesAfterExecute { get; protected set; } = true;

    /// <summary>Called before saved values are restored into the variables.</summary>
    public virtual void InitDefaultVariableValue() { }

    /// <summary>Called after saved values were restored into the variables.</summary>
    public virtual void OnVariableValueLoaded() { }

    /// <summary>Runs the command. Implementations throw a <see cref="CommandArgumentException"/> for a value that they
    /// can't use.</summary>
    public virtual void Execute() { }

    /// <summary>Called after the tester has changed any variable.</summary>
    public virtual void OnValueChanged(string variable) { }

    /// <summary>Called once the command was added to the console; never called in a game without a console.</summary>
    public virtual void Initialize() { }

    /// <summary>Returns the meaning of an entry of a drop-down if it is hard to tell from the entry itself.</summary>
    public virtual string? Explain(string choice) => null;

    public virtual void Dispose() { }
}

/// <summary>Thrown when a variable has a value that its command can't use. The console shows the message, which is one
/// line describing the accepted values.</summary>
public sealed class CommandArgumentException(string message) : Exception(message);
