/*
 * Stores groups of items in a data file made of blocks and finds them through an index that maps
 * the hash of an id to a position and a length. Initialize must run before TryGet: it reuses both
 * files if the index loads for the current version, and otherwise groups the items by hash and
 * writes the files. TryGet reads one group into a shared buffer and picks the item whose id is
 * equal. After a failed write or read, FallBack keeps the grouped items in memory, closes the data
 * file and tries to delete both files.
 */
using Engine.Hosting;
using Kestro.Bundles.FileCache.Indices;
using Kestro.Bundles.FileCache.Utils;
using Kestro.Libs.IO;

namespace Kestro.Bundles.FileCache;

/// <summary>Keeps many items on disk instead of in memory, and finds an item by its id with one small read. The files
/// are created again for each version of the configuration. If they can't be used, all items are kept in memory. Use it
/// on one thread only.</summary>
public abstract class FileCache<TItem, TId> : IDisposable
    where TId : notnull
{
    public static readonly string INDEX_FILE_EXT = ".index",
        DATA_FILE_EXT = ".data";

    readonly string _cacheFolder,
        _name;
    readonly int _blockSizeBytes;
    /// <summary>
    /// Shared by writing and reading, so it must hold the largest group, rounded up to whole
    /// blocks.
    /// </summary>
    readonly byte[] _serializationBuffer;
    readonly List<TItem> _candidatesList = [];
    readonly Func<string> _getActualVersion;
    SparseVariableSizeFileIndex? _index;
    EncryptedFile? _dataFile;
    /// <summary>
    /// Filled only by FallBack. While it isn't null, TryGet ignores the files.
    /// </summary>
    Dictionary<int, List<TItem>>? _fallbackStorage;
    /// <summary>
    /// Kept after Initialize, because a read that fails later needs all items again.
    /// </summary>
    Func<(IEnumerable<TItem> Items, int Count)>? _getData;

    protected FileCache(
        string cacheFolder,
        string name,
        int blockSizeBytes,
        Func<string> getActualVersion,
        int bufferSize
    )
    {
        EncryptedFile.CheckBlockSize(blockSizeBytes);
        _cacheFolder = cacheFolder;
        _name = name;
        _blockSizeBytes = blockSizeBytes;
        _getActualVersion = getActualVersion;
        _serializationBuffer = new byte[bufferSize];
        // Only takes the path; no file is touched before Initialize.
        _index = new(GetCacheFilePath(INDEX_FILE_EXT));
    }

    protected abstract TId GetId(TItem item);

    /// <summary>Writes items to the start of the buffer. Throws if the buffer is too small.</summary>
    protected abstract void Serialize(List<TItem> items, byte[] buffer, ref int length);

    /// <summary>Reads items from the buffer. The length includes the padding of the last block, so the data must define
    /// its own end.</summary>
    protected abstract void Deserialize(byte[] buffer, int length, List<TItem> items);

    /// <summary>Returns a hash that must not change between runs.</summary>
    protected virtual int HashOf(TId id) => StableHash.Of(id.ToString()!);

    public void Initialize(Func<(IEnumerable<TItem> Items, int Count)> getData)
    {
        _getData = getData;
        if (
            !IsCacheFileExist(INDEX_FILE_EXT)
            || !IsCacheFileExist(DATA_FILE_EXT)
            || !_index!.TryInitFromFile(_getActualVersion())
        )
        {
            var groups = GroupByHash();
            if (!WriteCacheFiles(groups))
            {
                FallBack(groups);
                return;
            }
        }
        // Reached with reused files and with new ones. In both cases the index is already in
        // memory, so only the data file is opened.
        try
        {
            _dataFile = Open(FileMode.Open, FileAccess.Read);
        }
        catch (Exception error)
        {
            Report("read", error);
            FallBack(GroupByHash());
        }
    }

    public bool TryGet(TId id, out TItem? item)
    {
        var hash = HashOf(id);
        if (_fallbackStorage != null)
            return Find(_fallbackStorage.GetValueOrDefault(hash), id, out item);
        item = default;
        if (_index is not { IsValid: true, IsReady: true } || _dataFile == null)
            return false;
        try
        {
            var element = _index.GetBlockIndex(hash);
            // An unknown hash gives Element.Null with -1 in both fields, so the search ends here
            // without a read.
            if (element.BlockIndex < 0 || element.BytesLength < 0)
                return false;
            var read = _dataFile.Read(_serializationBuffer, element.BlockIndex, BlockCount(element.BytesLength));
            _candidatesList.Clear();
            // The list can receive several items, since different ids can share a hash. Find
            // therefore compares the ids themselves.
            Deserialize(_serializationBuffer, read * _blockSizeBytes, _candidatesList);
            return Find(_candidatesList, id, out item);
        }
        catch (Exception error)
        {
            Report("read", error);
            // Fetches all items from the source again, so that later calls are answered from
            // memory.
            FallBack(GroupByHash());
            return false;
        }
    }

    /// <summary>Writes the cache files. The old index is deleted first, so that it is never combined with other
    /// data.</summary>
    bool WriteCacheFiles(Dictionary<int, List<TItem>> groups)
    {
        try
        {
            File.Delete(GetCacheFilePath(INDEX_FILE_EXT));
            using (var file = Open(FileMode.Create, FileAccess.Write))
            {
                _index!.InitializeEmpty(groups.Count, _getActualVersion());
                var next = 0;
                foreach (var (hash, items) in groups)
                {
                    var length = 0;
                    Serialize(items, _serializationBuffer, ref length);
                    var blocks = BlockCount(length);
                    file.Write(_serializationBuffer, blocks);
                    // The stored length covers whole blocks. With blocks of 256 bytes, groups of
                    // 300 and 100 bytes get position 0 with length 512 and position 2 with length
                    // 256, and next ends at 3. Each hash is a dictionary key, so none is added
                    // twice.
                    _index.AddBlockIndex(hash, next, blocks * _blockSizeBytes);
                    next += blocks;
                }
            }
            // Saved only after the data file is closed. An interrupted write thus leaves data
            // without an index, and the next Initialize creates both again.
            return _index.TrySaveToFile();
        }
        catch (Exception error)
        {
            Report("write", error);
            return false;
        }
    }

    public void DeleteCache()
    {
        var index = GetCacheFilePath(INDEX_FILE_EXT);
        var data = GetCacheFilePath(DATA_FILE_EXT);
        try
        {
            // The index goes first, because a data file that is left without its index is not
            // reused.
            FilesUtil.DeleteFile(index);
            FilesUtil.DeleteFile(data);
        }
        catch (Exception error)
        {
            Log.Error(
                $"[FileCache] Could not delete cache files {index} and {data} due to {error.Message}\n{error.StackTrace}"
            );
        }
    }

    public bool IsCacheFileExist(string extension) => File.Exists(GetCacheFilePath(extension));

    public string GetCacheFilePath(string extension) => Path.Combine(_cacheFolder, _name + extension);

    /// <summary>
    /// Depends only on the name, so a file written in one run is opened with the same seed in the
    /// next.
    /// </summary>
    public int GetEncryptionSeed() => StableHash.Of(_name);

    EncryptedFile Open(FileMode mode, FileAccess access) =>
        new(
            new FileStream(
                GetCacheFilePath(DATA_FILE_EXT),
                mode,
                access,
                access == FileAccess.Read ? FileShare.Read : FileShare.None,
                access == FileAccess.Read ? 4096 : 16384
            ),
            _blockSizeBytes,
            GetEncryptionSeed()
        );

    /// <summary>
    /// Rounds up: with blocks of 256 bytes, a length of 256 gives 1, 257 gives 2 and 0 gives 0.
    /// </summary>
    int BlockCount(int length) => (length + _blockSizeBytes - 1) / _blockSizeBytes;

    /// <summary>
    /// Items with equal hashes stay in the order of the source. The count only sets the initial
    /// capacity, so one that is too low costs time but loses no items.
    /// </summary>
    Dictionary<int, List<TItem>> GroupByHash()
    {
        var (items, count) = _getData!();
        var groups = new Dictionary<int, List<TItem>>(count);
        foreach (var item in items)
        {
            var hash = HashOf(GetId(item));
            if (groups.TryGetValue(hash, out var group))
                group.Add(item);
            else
                groups[hash] = [item];
        }
        return groups;
    }

    bool Find(List<TItem>? items, TId id, out TItem? found)
    {
        // Of several items with the same id, the first one wins. A missing list gives -1 and
        // therefore false.
        var index = items?.FindIndex(item => GetId(item).Equals(id)) ?? -1;
        found = index < 0 ? default : items![index];
        return index >= 0;
    }

    void FallBack(Dictionary<int, List<TItem>> groups)
    {
        _fallbackStorage = groups;
        // The data file is closed before the deletion, because some systems refuse to delete an
        // open file.
        Close();
        DeleteCache();
    }

    void Close()
    {
        _index = null;
        _dataFile?.Dispose();
        _dataFile = null;
    }

    void Report(string what, Exception error) =>
        Log.Error(
            $"[FileCache] Could not {what} data file {GetCacheFilePath(DATA_FILE_EXT)} due to {error.Message}\n{error.StackTrace}"
        );

    /// <summary>
    /// Leaves the files on disk for the next run. Afterwards TryGet returns false, since both the
    /// index and the items in memory are gone.
    /// </summary>
    public virtual void Dispose()
    {
        Close();
        _fallbackStorage = null;
        _getData = null;
        GC.SuppressFinalize(this);
    }
}
