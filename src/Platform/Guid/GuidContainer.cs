using Kestro.Encryption;
using Kestro.KeyChain;

namespace Pexa.Platform;

/// <summary>Names this installation. It lives in the key chain, so it outlives the game's other files.</summary>
public interface IGuidContainer
{
    string Guid { get; }

    /// <summary>The next read gives a new one.</summary>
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
            // What was damaged by hand would lock the player out of everything that is encrypted with it.
            if (System.Guid.TryParseExact(keyChainStorage.Get(GuidKey), "D", out var known))
                return _guid = known.ToString();
            _guid = System.Guid.NewGuid().ToString();
            keyChainStorage.Set(GuidKey, _guid);
            return _guid;
        }
    }

    public void Clear()
    {
        _guid = "";
        keyChainStorage.Set(GuidKey, "");
    }
}

/// <summary>Hides the local files of this installation. It keeps its key when the GUID is cleared.</summary>
public sealed class PexaGuidKeyEncryptor(IGuidContainer guid)
    : GuidKeyEncryptor(System.Guid.Parse(guid.Guid), LocalKeys.Get("local-files"));
