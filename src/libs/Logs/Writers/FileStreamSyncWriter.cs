/*
 * Write gathers text in a buffer on the caller's thread, and Flush encodes all of it as UTF-8 and
 * hands it to the base class's stream.
 */
using System.Text;

namespace Kestro.Logs;

/// <summary>Collects text and writes it on the thread that calls <see cref="Flush"/>.</summary>
public sealed class FileStreamSyncWriter(string path) : FileStreamWriter(path)
{
    readonly StringBuilder _buffer = new();

    public override void Write(string? text)
    {
        if (fileStream == null)
            return;
        _buffer.Append(text);
        if (autoFlush)
            Flush();
    }

    public override void Flush()
    {
        if (fileStream == null)
            return;
        try
        {
            fileStream.Write(Encoding.UTF8.GetBytes(_buffer.ToString()));
            fileStream.Flush();
        }
        catch (IOException error)
        {
            Report(error);
        }
        // Cleared after a failed write too, so refused text is dropped and can't pile up in
        // memory.
        _buffer.Clear();
    }
}
