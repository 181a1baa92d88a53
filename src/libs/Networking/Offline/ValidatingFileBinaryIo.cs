using System.Security.Cryptography;

namespace Kestro.Offline.Queue;

public interface IHasher
{
    byte[] ComputeHash(byte[] buffer);
}

public sealed class SHA1Hasher : IHasher
{
    public byte[] ComputeHash(byte[] buffer) => SHA1.HashData(buffer);
}

/// <summary>Notices when someone else has changed the records: each one's hash takes in that of the one before, the
/// first one's a salt.</summary>
public sealed class ValidatingFileBinaryIo(
    IBinaryIo baseIo,
    IValidHashStorage validHashStorage,
    IHasher hasher,
    byte[] salt
) : IBinaryIo
{
    /// <summary>A change that a kill has broken off is brought to its end, or taken back when it was only
    /// begun.</summary>
    public List<byte[]> ReadAll()
    {
        var records = baseIo.ReadAll();
        byte[]? hash = null,
            before = null;
        foreach (var record in records)
        {
            before = hash;
            hash = ComputeRequestHash(record, hash);
        }
        if (Same(hash, validHashStorage.ValidHash))
            return records;

        var isBegun = validHashStorage.IsBrokenOff && records.Count > 0 && Same(before, validHashStorage.ValidHash);
        if (!validHashStorage.IsAnnounced(hash) && !isBegun)
            throw new InvalidDataException("Offline queue hashes mismatch");
        Log.Warning("The last change of the offline queue was broken off");
        if (!validHashStorage.IsAnnounced(hash))
            records.RemoveAt(records.Count - 1);
        Write(records);
        return records;
    }

    public void Append(byte[] contents) =>
        Change(ComputeRequestHash(contents, validHashStorage.ValidHash), () => baseIo.Append(contents));

    public void Write(IEnumerable<byte[]> contents)
    {
        List<byte[]> records = [.. contents];
        byte[]? hash = null;
        foreach (var record in records)
            hash = ComputeRequestHash(record, hash);
        Change(hash, () => baseIo.Write(records));
    }

    public void Write(byte[]? contents) =>
        Change(contents == null ? null : ComputeRequestHash(contents, null), () => baseIo.Write(contents));

    public void SetAside(string reason) => Change(null, () => baseIo.SetAside(reason));

    void Change(byte[]? hash, Action change)
    {
        validHashStorage.Announce(hash);
        change();
        validHashStorage.ValidHash = hash;
    }

    byte[] ComputeRequestHash(byte[] input, byte[]? lastRequestHash)
    {
        if (lastRequestHash != null)
            return hasher.ComputeHash([.. input, .. lastRequestHash]);
        var hash = hasher.ComputeHash(input);
        for (var i = 0; i < hash.Length; i++)
            hash[i] ^= salt[i % salt.Length];
        return hash;
    }

    static bool Same(byte[]? a, byte[]? b) => a == null || b == null ? a == b : a.AsSpan().SequenceEqual(b);
}
