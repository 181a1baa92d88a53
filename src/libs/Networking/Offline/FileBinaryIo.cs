using System.Text;
using Kestro.Libs.IO;

namespace Kestro.Offline.Queue;

/// <summary>Stores records in a text file, one line of base64 each. A changed file is replaced as a whole, so a crash
/// never leaves half of it; half an appended record is removed by <see cref="ValidatingFileBinaryIo"/>. Writes don't wait for the physical disk.</summary>
public sealed class FileBinaryIo(string path) : IBinaryIo
{
    bool _directoryChecked;

    /// <summary>Reads all records. An invalid line is logged and gives an empty record. An empty file isn't opened, so
    /// that it troubles nobody who may not read it.</summary>
    public List<byte[]> ReadAll() =>
        new FileInfo(path) is { Exists: true, Length: > 0 }
            ? [.. File.ReadAllLines(path).Select(line => line.FromBase64() ?? [])]
            : [];

    public void Append(byte[] contents) =>
        Save(() => File.AppendAllText(path, contents.ToBase64() + Environment.NewLine));

    public void Write(IEnumerable<byte[]> contents)
    {
        var lines = new StringBuilder();
        foreach (var record in contents)
            lines.AppendLine(record.ToBase64());
        Replace(lines.ToString());
    }

    public void Write(byte[]? contents) => Replace(contents.ToBase64());

    public void SetAside(string reason)
    {
        if (File.Exists(path))
            SafeFile.SetAside(path, reason);
    }

    /// <summary>Returns a file next to this one.</summary>
    internal FileBinaryIo Beside(string suffix) => new(path + suffix);

    void Replace(string text) => Save(() => SafeFile.Write(path, text, throughCaches: false));

    void Save(Action write)
    {
        if (!_directoryChecked)
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        _directoryChecked = true;
        try
        {
            write();
        }
        catch (Exception error)
        {
            FilesUtil.CheckAndThrowDiskFullError(error);
            throw;
        }
    }
}
