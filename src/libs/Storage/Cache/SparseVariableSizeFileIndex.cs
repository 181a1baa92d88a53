/*
 * Maps an id to the first block and the byte length of its data, and keeps this map in a small
 * binary file: version, number of records, records, checksum. To load it, TryInitFromFile accepts
 * only the expected version and a matching checksum. To build it, call InitializeEmpty, then
 * AddBlockIndex once for each id, then TrySaveToFile. GetBlockIndex doesn't look at IsValid, so
 * its callers must.
 */
using System.Text;
using Engine.Hosting;

namespace Kestro.Bundles.FileCache.Indices;

/// <summary>Index of a cache file: the position and length of the data for each id. It is valid for one version of the
/// configuration.</summary>
public sealed class SparseVariableSizeFileIndex(string indexFilePath)
{
    /// <summary>
    /// Three integers of 4 bytes each: id, block and length.
    /// </summary>
    const int RecordBytes = 12;

    Dictionary<int, Element> _data = [];
    string _configVersion = "";

    public readonly record struct Element(int BlockIndex, int BytesLength)
    {
        /// <summary>
        /// Block 0 is a real position, so a default element couldn't stand for a missing one.
        /// </summary>
        public static readonly Element Null = new(-1, -1);
    }

    public bool IsValid { get; private set; }
    public bool IsReady { get; private set; }

    public bool TryInitFromFile(string configVersion)
    {
        IsValid = false;
        try
        {
            using var file = new FileStream(indexFilePath, FileMode.Open, FileAccess.Read, FileShare.Read, 4096);
            IsValid = InitAndValidate(file, configVersion);
        }
        catch (Exception error)
        {
            Log.Error(
                $"[FileIndex] Could not initialize from file {indexFilePath} due to error {error.Message}\n{error.StackTrace}"
            );
        }
        // Set after a failure too: it tells that loading was tried, while IsValid tells whether it
        // succeeded.
        IsReady = true;
        return IsValid;
    }

    /// <summary>
    /// Needs a seekable stream, because the count is checked against the remaining bytes. A
    /// repeated id or a stream that ends early throws an exception, which TryInitFromFile turns
    /// into an invalid index.
    /// </summary>
    public bool InitAndValidate(Stream stream, string configVersion)
    {
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        var version = reader.ReadString();
        if (version != configVersion)
        {
            Log.Warning($"[FileIndex] Not valid cache version: current: {version}; new: {configVersion}");
            return false;
        }
        var count = reader.ReadInt32();
        // A damaged count must not be used to allocate memory.
        if (count < 0 || (long)count * RecordBytes > stream.Length - stream.Position)
            throw new InvalidDataException($"{count} records are not in there.");
        var data = new Dictionary<int, Element>(count);
        // Must be computed as in SaveTo, from the count and all fields. One record with id 5,
        // block 0 and length 512 gives 1 ^ 5 ^ 0 ^ 512 = 516.
        var checksum = count;
        for (var i = 0; i < count; i++)
        {
            var id = reader.ReadInt32();
            var block = reader.ReadInt32();
            var length = reader.ReadInt32();
            data.Add(id, new Element(block, length));
            checksum ^= id ^ block ^ length;
        }
        _data = data;
        return reader.ReadInt32() == checksum;
    }

    public void InitializeEmpty(int capacity, string configVersion)
    {
        _data = new(capacity);
        _configVersion = configVersion;
        IsValid = IsReady = true;
    }

    public void AddBlockIndex(int id, int firstBlock, int bytesLength) =>
        _data.Add(id, new Element(firstBlock, bytesLength));

    public Element GetBlockIndex(int id) => _data.TryGetValue(id, out var found) ? found : Element.Null;

    public void SaveTo(Stream stream)
    {
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        writer.Write(_configVersion);
        writer.Write(_data.Count);
        var checksum = _data.Count;
        foreach (var (id, (block, length)) in _data)
        {
            writer.Write(id);
            writer.Write(block);
            writer.Write(length);
            checksum ^= id ^ block ^ length;
        }
        writer.Write(checksum);
    }

    public bool TrySaveToFile()
    {
        try
        {
            // Built in memory first, so that an error up to here leaves the file untouched. The
            // buffer can be longer than its content, hence the cut to Length.
            var saved = new MemoryStream();
            SaveTo(saved);
            SafeFile.Write(indexFilePath, saved.GetBuffer().AsSpan(0, (int)saved.Length));
            return true;
        }
        catch (Exception error)
        {
            Log.Error(
                $"[FileIndex] Could not save to file {indexFilePath} due to error {error.Message}\n{error.StackTrace}"
            );
            return false;
        }
    }
}
