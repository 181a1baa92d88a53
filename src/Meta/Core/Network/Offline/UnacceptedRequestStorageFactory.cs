/*
 * Builds the storage of unaccepted requests in layers: the storage in memory is wrapped by a
 * persistent one, which writes through encryption and then the hash check to the file. The hashes
 * therefore cover the encrypted bytes.
 */
using Kestro.Encryption;
using Kestro.Offline.Queue;

namespace Pexa.Meta.Network;

/// <summary>Opens the file of the offline queue. Each record is encrypted and added to a chain of hashes before it is
/// written.</summary>
public sealed class UnacceptedRequestStorageFactory(IEncryptor encryptor) : IFactory<IUnacceptedRequestStorage>
{
    public static string QueueFilePath => PexaPathsUtil.GameDataCombine("User", "Offline", "requests.dat");
    public static string ValidHashFilePath => PexaPathsUtil.GameDataCombine("User", "Offline", "requests.hash");

    public IUnacceptedRequestStorage Create()
    {
        // The file layer below shares this instance, so initializing it also prepares the check of
        // the queue file.
        var hashes = new ValidHashStorage(new FileBinaryIo(ValidHashFilePath));
        var file = new ValidatingFileBinaryIo(
            new FileBinaryIo(QueueFilePath),
            hashes,
            new SHA1Hasher(),
            LocalKeys.Fixed("offline-queue")
        );
        try
        {
            hashes.Initialize();
        }
        catch (ValidHashStorage.InvalidFileFormatException)
        {
            Log.Error("Valid hash file invalid format. Cleanup offline queue");
            // Without usable hashes the queue can't be checked, so its file is set aside before
            // the storage is initialized, and Create goes on instead of failing.
            file.SetAside("its hash file is damaged.");
        }
        var storage = new PersistentUnacceptedRequestStorage(
            new UnacceptedRequestStorage(),
            new EncryptBinaryIo(file, encryptor)
        );
        storage.Initialize();
        return storage;
    }
}
