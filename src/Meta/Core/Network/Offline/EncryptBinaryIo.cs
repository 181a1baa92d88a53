/*
 * Sits between a record store and its user, so that the inner store is only given encrypted bytes.
 * Each record is encrypted on its own, so ReadAll can decrypt them one by one and keep their
 * number and order.
 */
using Kestro.Encryption;
using Kestro.Offline.Queue;

namespace Pexa.Meta.Network;

/// <summary>Encrypts each record separately. A record that can't be decrypted is returned unchanged.</summary>
public sealed class EncryptBinaryIo(IBinaryIo inner, IEncryptor encryptor) : IBinaryIo
{
    public List<byte[]> ReadAll() => inner.ReadAll().ConvertAll(Decrypt);

    public void Append(byte[] contents) => inner.Append(encryptor.Encrypt(contents));

    public void Write(IEnumerable<byte[]> contents) =>
        inner.Write(contents.Select(record => encryptor.Encrypt(record)));

    /// <summary>
    /// Null is passed on as it is, because there is nothing to encrypt.
    /// </summary>
    public void Write(byte[]? contents) => inner.Write(contents == null ? null : encryptor.Encrypt(contents));

    public void SetAside(string reason) => inner.SetAside(reason);

    byte[] Decrypt(byte[] record)
    {
        try
        {
            return [.. encryptor.DecryptToBinary(record)];
        }
        catch (Exception error)
        {
            Log.Error($"Wrong encrypted data in the offline queue. Trying to read it as open data. {error.Message}");
            // One unreadable record doesn't make ReadAll fail.
            return record;
        }
    }
}
