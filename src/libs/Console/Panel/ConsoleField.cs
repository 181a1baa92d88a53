namespace Kestro.DevConsole;

/// <summary>A text field that ignores the key that opens and closes the console's views.</summary>
public sealed class ConsoleField : InputField
{
    protected override void OnAwake() => Filter = (_, _, letter) => letter is '`' or '~' ? '\0' : letter;
}
