/*
 * Builds a log line from many pieces and hands it to another writer. Write and the Append methods
 * only fill the StringBuilder; the text reaches the target when a flush method or Dispose runs.
 * The buffer has no lock, so threads must not use one instance at the same time.
 */
using System.Text;
using Kestro.Utils;

namespace Kestro.Logs;

/// <summary>Collects texts and writes them as one line.</summary>
public sealed class BufferingQuorlLogWriter(ILogWriter target, int bufferSize) : ILogWriter
{
    /// <summary>
    /// The size is only the initial capacity. The buffer grows beyond it and doesn't flush by
    /// itself.
    /// </summary>
    readonly StringBuilder _buffer = new(bufferSize);

    public bool AutoFlush
    {
        get => target.AutoFlush;
        set => target.AutoFlush = value;
    }
    public bool UseAsync
    {
        get => target.UseAsync;
        set => target.UseAsync = value;
    }
    public int Length => _buffer.Length;

    public void Write(string? text) => _buffer.Append(text);

    public BufferingQuorlLogWriter Append(string? text) => With(_buffer.Append(text));

    public BufferingQuorlLogWriter Append(object? value) => With(_buffer.Append(value));

    public BufferingQuorlLogWriter Append(char sign, int count = 1) => With(_buffer.Append(sign, count));

    public BufferingQuorlLogWriter Append(ReadOnlySpan<char> text) => With(_buffer.Append(text));

    public BufferingQuorlLogWriter Append(char[] text, int start, int count) =>
        With(_buffer.Append(text, start, count));

    public BufferingQuorlLogWriter Append(string text, int start, int count) =>
        With(_buffer.Append(text, start, count));

    public BufferingQuorlLogWriter AppendFormat(string format, params object?[] values) =>
        With(_buffer.AppendFormat(format, values));

    public BufferingQuorlLogWriter AppendFormat(IFormatProvider provider, string format, params object?[] values) =>
        With(_buffer.AppendFormat(provider, format, values));

    public BufferingQuorlLogWriter AppendLine(string? text = null) => With(_buffer.AppendLine(text));

    public BufferingQuorlLogWriter AppendKeyValue(string key, object? value)
    {
        _buffer.AppendKeyValue(key, value);
        return this;
    }

    /// <summary>
    /// The argument has already been appended when this is called; the method only returns the
    /// writer for chaining.
    /// </summary>
    BufferingQuorlLogWriter With(StringBuilder _) => this;

    /// <summary>
    /// Hands the line to the target but doesn't flush the target; Flush(true) does both.
    /// </summary>
    public void Flush() => FlushBuffer();

    public void Flush(bool waitAll)
    {
        FlushBuffer();
        if (waitAll)
            target.Flush();
    }

    public void FlushBuffer()
    {
        // An empty buffer writes nothing, so repeated flushes leave no blank lines.
        if (_buffer.Length == 0)
            return;
        target.WriteLine(_buffer);
        _buffer.Clear();
    }

    public void Dispose()
    {
        // The target is closed along with this writer, so the remaining text has to be handed over
        // first.
        Flush(true);
        target.Dispose();
    }
}
