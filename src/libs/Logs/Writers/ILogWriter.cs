using System.Globalization;
using System.Text;

namespace Kestro.Logs;

/// <summary>Where a logger's text goes. Only texts need a writer's own code; all else becomes text here.</summary>
public interface ILogWriter : IDisposable
{
    /// <summary>Each text goes to the file at once.</summary>
    bool AutoFlush { get; set; }
    bool UseAsync { get; set; }

    void Flush();
    void Write(string? text);
    void WriteLine(string? text) => Write(text + Environment.NewLine);
    void Write(object? value) => Write(value?.ToString());
    void Write(StringBuilder text) => Write(text.ToString());
    void WriteLine(StringBuilder text) => WriteLine(text.ToString());
    void Write(int number) => Write(number.ToString(CultureInfo.InvariantCulture));
    void Write(short number) => Write((int)number);
    void Write(byte number) => Write((int)number);
}
