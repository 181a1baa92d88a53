namespace Kestro.Offline.Queue;

/// <summary>Records of bytes, oldest first.</summary>
public interface IBinaryIo
{
    List<byte[]> ReadAll();
    void Append(byte[] contents);

    /// <summary>These records instead of all that are there.</summary>
    void Write(IEnumerable<byte[]> contents);

    /// <summary>For a file of one value. None empties it.</summary>
    void Write(byte[]? contents);

    /// <summary>Starts over without records, and keeps the damaged ones where they can be looked into.</summary>
    void SetAside(string reason);
}
