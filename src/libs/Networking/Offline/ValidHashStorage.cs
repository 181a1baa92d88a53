namespace Kestro.Offline.Queue;

/// <summary>Keeps the hash over all records. Before the records change, the hash that they will have is announced:
/// whoever is killed in between leaves either the one or the other.</summary>
public interface IValidHashStorage
{
    /// <summary>None when there are no records. A new one ends the announcement.</summary>
    byte[]? ValidHash { get; set; }

    void Announce(byte[]? hash);

    /// <summary>A change was announced and never ended.</summary>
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

    /// <summary>Announces that no record will be left.</summary>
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

        // An announcement that can't be read is none; the records may be sound all the same.
        _announced = _announcement?.ReadAll() is [{ Length: > 0 } hash] ? hash : null;
    }

    static byte[]? Single(IBinaryIo file) =>
        file.ReadAll() switch
        {
            [] => null,
            [var one] => one,
            _ => throw new InvalidFileFormatException(),
        };
}
