using Kestro.Encryption;
using Kestro.KeyChain;

namespace Pexa.Platform;

/// <summary>Holds the unique id of this installation. It is stored in the key chain, so it outlives the game's other
/// files.</summary>
public interface IGuidContainer
{
    string Guid { get; }

    /// <summary>Forgets the id; the next read creates a new one.</summary>
    void Clear();
}

public sealed class GuidContainer(IKeyChainStorage keyChainStorage) : IGuidContainer
{
    const string GuidKey = "guid";
    string? _guid;

    public string Guid
    {
        get
        {
            if (!string.IsNullOrEmpty(_guid))
                return _guid;
            // An id that is damaged would lock players out of all files that are encrypted with it, so it is replaced.
            if (System.Guid.TryParseExact(keyChainStorage.Get(GuidKey), "D", out var savedGuid))
                return _guid = savedGuid.ToString();

            // It counts only once it is stored. With another one, the next start would find neither player nor files.
            var newGuid = System.Guid.NewGuid().ToString();
            keyChainStorage.Set(GuidKey, newGuid);
            return _guid = newGuid;
        }
    }

    public void Clear()
    {
        _guid = "";
        keyChainStorage.Set(GuidKey, "");
    }
}

/// <summary>Encrypts the local files of this installation. It keeps its key when the id is cleared.</summary>
public sealed class PexaGuidKeyEncryptor(IGuidContainer guid)
    : GuidKeyEncryptor(System.Guid.Parse(guid.Guid), LocalKeys.Fixed("local-files"));
