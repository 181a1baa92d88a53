/*
 * Guards a record file with a chain of hashes, whose last value is kept in a separate store.
 * Reading recomputes the chain and compares it with that value. The writing methods go through
 * Change, which announces the new hash, alters the file and then confirms the hash, so that
 * ReadAll can tell an interrupted change from a damaged file. ValidHash must be loaded before
 * anything is read or appended.
 */
using System.Security.Cryptography;

namespace Kestro.Offline.Queue;

public interface IHasher
{
    /// <summary>
    /// Must return a new array each time, since the salt is mixed into the result in place.
    /// </summary>
    byte[] ComputeHash(byte[] buffer);
}

public sealed class SHA1Hasher : IHasher
{
    public byte[] ComputeHash(byte[] buffer) => SHA1.HashData(buffer);
}

/// <summary>Detects records that were changed from outside. The hash of each record includes that of the previous one;
/// the first hash includes a salt.</summary>
public sealed class ValidatingFileBinaryIo(
    IBinaryIo baseIo,
    IValidHashStorage validHashStorage,
    IHasher hasher,
    byte[] salt
) : IBinaryIo
{
    /// <summary>Raised when stored records turn out to be damaged or gone.</summary>
    public static event Action? Lost;

    /// <summary>Reads the records. A change that was interrupted by the end of the program is completed, or undone if
    /// it was only started.</summary>
    public List<byte[]> ReadAll()
    {
        var records = baseIo.ReadAll();
        byte[]? hash = null,
            previousHash = null;
        foreach (var record in records)
        {
            // Ends as the hash of all records but the last: with A, B and C, the one after B,
            // which is still valid if appending C was broken off.
            previousHash = hash;
            hash = ComputeRequestHash(record, hash);
        }
        if (AreEqual(hash, validHashStorage.ValidHash))
            return records;

        var isChangeStarted =
            validHashStorage.IsBrokenOff && records.Count > 0 && AreEqual(previousHash, validHashStorage.ValidHash);
        // This exception is no IOException, so PersistentUnacceptedRequestStorage sets the file
        // aside instead of passing the error on.
        if (!validHashStorage.IsAnnounced(hash) && !isChangeStarted)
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
        // Copied because the records are enumerated twice, for hashing and for writing.
        List<byte[]> records = [.. contents];
        byte[]? hash = null;
        foreach (var record in records)
            hash = ComputeRequestHash(record, hash);
        Change(hash, () => baseIo.Write(records));
    }

    public void Write(byte[]? contents) =>
        Change(contents == null ? null : ComputeRequestHash(contents, null), () => baseIo.Write(contents));

    public void SetAside(string reason)
    {
        // Must be asked first, as Change resets ValidHash to null.
        var hadRecords = HasRecords();
        Change(null, () => baseIo.SetAside(reason));
        if (hadRecords)
            Lost?.Invoke();
    }

    bool HasRecords()
    {
        try
        {
            return validHashStorage.ValidHash != null || baseIo.ReadAll().Count > 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A file that can't be read counts as having records, so its loss is reported.
            return true;
        }
    }

    /// <summary>
    /// If the change throws, the old hash stays valid and the announcement remains.
    /// </summary>
    void Change(byte[]? hash, Action change)
    {
        validHashStorage.Announce(hash);
        change();
        validHashStorage.ValidHash = hash;
    }

    /// <summary>
    /// For A and B, the results are h1 = hash(A) XOR salt and h2 = hash(B + h1). The salt repeats
    /// if it is shorter than the hash, and must not be empty.
    /// </summary>
    byte[] ComputeRequestHash(byte[] input, byte[]? lastRequestHash)
    {
        if (lastRequestHash != null)
            return hasher.ComputeHash([.. input, .. lastRequestHash]);
        var hash = hasher.ComputeHash(input);
        for (var i = 0; i < hash.Length; i++)
            hash[i] ^= salt[i % salt.Length];
        return hash;
    }

    static bool AreEqual(byte[]? a, byte[]? b) => a == null || b == null ? a == b : a.AsSpan().SequenceEqual(b);
}
