namespace Kestro.DevConsole;

/// <summary>An entry of the console. Its class carries <see cref="ExecutableCommandAttribute"/> or
/// <see cref="SettingCommandAttribute"/>; its public fields marked <see cref="VariableAttribute"/> are edited in the
/// console and kept from run to run. After field X has changed, a method named OnVariableChanged_X is called if there
/// is one.</summary>
public abstract class ConsoleCommand : IDisposable
{
    /// <summary>The console gets out of the way, so that the tester sees what he has done.</summary>
    public bool ClosesAfterExecute { get; protected set; } = true;

    /// <summary>Before saved values are put into the variables.</summary>
    public virtual void InitDefaultVariableValue() { }

    /// <summary>After saved values were put into the variables.</summary>
    public virtual void OnVariableValueLoaded() { }

    /// <summary>Throw a <see cref="CommandArgumentException"/> for a value that won't do.</summary>
    public virtual void Execute() { }

    /// <summary>After the tester has changed any variable.</summary>
    public virtual void OnValueChanged(string variable) { }

    /// <summary>Once the console has it; never in a game without a console.</summary>
    public virtual void Initialize() { }

    /// <summary>What an entry of a drop-down means, where that is hard to tell from the entry.</summary>
    public virtual string? Explain(string choice) => null;

    public virtual void Dispose() { }
}

/// <summary>A variable has a value that its command can't use. The console shows the message, one line that says what
/// it takes.</summary>
public sealed class CommandArgumentException(string message) : Exception(message);
