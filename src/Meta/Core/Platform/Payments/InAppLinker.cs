using System.Security.Cryptography;
using Kestro.Encryption;
using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Payments;

/// <summary>Remembers through which shop offer a product was bought. The store's receipt doesn't contain the offer, and
/// may arrive after a restart.</summary>
public interface IInAppLinker
{
    void Link(string productId, int shopOfferId);
    void Unlink(string productId);
    int? GetOfferId(string productId);
}

public sealed class InAppLinker(string path, IEncryptor encryptor) : IInAppLinker, IInitializable
{
    Dictionary<string, int> _offers = [];

    public void Initialize()
    {
        if (!File.Exists(path))
            return;
        try
        {
            var json = encryptor.Decrypt(File.ReadAllBytes(path));
            _offers = JsonConvert.DeserializeObject<Dictionary<string, int>>(json) ?? [];
        }
        catch (Exception e) when (e is CryptographicException or JsonException or ArgumentException or IOException)
        {
            SafeFile.SetAside(path, e.Message);
        }
    }

    public void Link(string productId, int shopOfferId)
    {
        _offers[productId] = shopOfferId;
        Save();
    }

    public void Unlink(string productId)
    {
        _offers.Remove(productId);
        Save();
    }

    public int? GetOfferId(string productId) => _offers.TryGetValue(productId, out var offer) ? offer : null;

    void Save() => SafeFile.Write(path, encryptor.Encrypt(JsonConvert.SerializeObject(_offers)));
}
