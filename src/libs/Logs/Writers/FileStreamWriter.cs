using Engine.Hosting;
using Kestro.Libs.IO;
using Kestro.Utils;

namespace Kestro.Logs;

/// <summary>Appends text to a file. If the file can't be opened or written, that is logged once and the text is
/// dropped, since a log must never stop the game.</summary>
public abstract class FileStreamWriter : IDisposable
{
    readonly string _path;
    protected FileStream? fileStream;
    bool _autoFlush,
        _reported;

    protected FileStreamWriter(string path)
    {
        _path = path;
        Open();
    }

    public event Action? OnDiskFullError;

    public bool autoFlush
    {
        get => _autoFlush;
        set
        {
            _autoFlush = value;
            if (value)
                Flush();
        }
    }

    public abstract void Write(string? text);
    public abstract void Flush();

    public virtual void WriteLine(string? text) => Write(text + Environment.NewLine);

    void Open()
    {
        try
        {
            fileStream = FilesUtil.CreateStreamWriter(
                _path,
                FileMode.Append,
                FileAccess.Write,
                FileShare.ReadWrite | FileShare.Delete,
                FilesUtil.DEFAULT_FILE_STREAM_BUFFER_SIZE,
                false
            );
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Report(error);
        }
    }

    /// <summary>Continues in an empty file. The full one is renamed and replaces the previous one.</summary>
    protected void StartOver()
    {
        Close();
        File.Move(_path, _path + ".old", true);
        Open();
    }

    /// <summary>Logs the first error only, as later ones and those of other logs in the folder have the same
    /// cause.</summary>
    protected void Report(Exception error)
    {
        if (_reported)
            return;
        _reported = true;
        Log.Once(
            LogLevel.Error,
            $"Nothing is logged to {Path.GetDirectoryName(_path)}: {(error.IsDiskFull() ? "the disk is full." : error.Message)}"
        );
        if (error.IsDiskFull())
            RaiseDiskFull();
    }

    protected virtual void RaiseDiskFull() => OnDiskFullError.InvokeSafe();

    /// <summary>Closes the file. This can throw, because the stream then tries again to write data that a full disk has
    /// refused.</summary>
    protected void Close()
    {
        try
        {
            fileStream?.Dispose();
        }
        catch (IOException error)
        {
            Report(error);
        }
        fileStream = null;
    }

    public virtual void Dispose()
    {
        Close();
        GC.SuppressFinalize(this);
    }
}
