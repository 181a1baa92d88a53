namespace Kestro.DevConsole;

/// <summary>The key that opens and closes the console's views writes nothing here.</summary>
public sealed class ConsoleField : InputField
{
    protected override void OnAwake() => Filter = (_, _, letter) => letter is '`' or '~' ? '\0' : letter;
}
