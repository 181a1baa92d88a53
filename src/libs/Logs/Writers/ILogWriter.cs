using System.Globalization;
using System.Text;

namespace Kestro.Logs;

/// <summary>Target of a logger's text. An implementation only has to write texts; other values are converted
/// here.</summary>
public interface ILogWriter : IDisposable
{
    /// <summary>Whether each text is written to the file at once.</summary>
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
