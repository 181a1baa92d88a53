namespace Kestro.Offline.Queue;

/// <summary>Stores binary records, the oldest first.</summary>
public interface IBinaryIo
{
    List<byte[]> ReadAll();
    void Append(byte[] contents);

    /// <summary>Replaces all records.</summary>
    void Write(IEnumerable<byte[]> contents);

    /// <summary>Writes a file with a single value; null empties it.</summary>
    void Write(byte[]? contents);

    /// <summary>Removes all records, but keeps the damaged file for analysis.</summary>
    void SetAside(string reason);
}
