namespace Kestro.Offline.Queue;

/// <summary>Stores the hash of all records. Before the records change, their new hash is announced. If the program is
/// killed in between, either the old or the new hash is valid.</summary>
public interface IValidHashStorage
{
    /// <summary>Hash of the records; null if there are none. Setting it ends the announcement.</summary>
    byte[]? ValidHash { get; set; }

    void Announce(byte[]? hash);

    /// <summary>Whether a change was announced but not finished.</summary>
    bool IsBrokenOff { get; }
    bool IsAnnounced(byte[]? hash);
}

public interface IInitializableValidHashStorage : IValidHashStorage
{
    void Initialize();
}

public sealed class ValidHashStorage(IBinaryIo binaryIo, IBinaryIo? announcement = null)
    : IInitializableValidHashStorage
{
    public sealed class InvalidFileFormatException : Exception;

    /// <summary>Announced value if no record will remain.</summary>
    static readonly byte[] Nothing = [0];

    readonly IBinaryIo? _announcement = announcement ?? (binaryIo as FileBinaryIo)?.Beside("_next");
    byte[]? _validHash,
        _announced;

    public byte[]? ValidHash
    {
        get => _validHash;
        set
        {
            binaryIo.Write(_validHash = value);
            _announcement?.Write(_announced = null);
        }
    }

    public bool IsBrokenOff => _announced != null;

    public bool IsAnnounced(byte[]? hash) => _announced != null && _announced.AsSpan().SequenceEqual(hash ?? Nothing);

    public void Announce(byte[]? hash) => _announcement?.Write(_announced = hash ?? Nothing);

    public void Initialize()
    {
        _validHash = Single(binaryIo);

        _announced = ReadAnnouncement();
    }

    /// <summary>Ignores an unreadable announcement, since the records may be valid nevertheless.</summary>
    byte[]? ReadAnnouncement()
    {
        try
        {
            return _announcement?.ReadAll() is [{ Length: > 0 } hash] ? hash : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The last change of the offline queue is not known: {error.Message}");
            return null;
        }
    }

    static byte[]? Single(IBinaryIo file) =>
        file.ReadAll() switch
        {
            [] => null,
            [var record] => record,
            _ => throw new InvalidFileFormatException(),
        };
}
