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
        catch (Exception e)
        {
            SafeFile.SetAside(path, e.Message);
        }
    }

    public void Link(string productId, int shopOfferId) => Save(new(_offers) { [productId] = shopOfferId });

    public void Unlink(string productId) => Save(_offers.Where(offer => offer.Key != productId).ToDictionary());

    public int? GetOfferId(string productId) => _offers.TryGetValue(productId, out var offer) ? offer : null;

    /// <summary>Keeps the old links if the new ones can't be saved. An open purchase may belong to one of them.</summary>
    void Save(Dictionary<string, int> offers)
    {
        SafeFile.Write(path, encryptor.Encrypt(JsonConvert.SerializeObject(offers)));
        _offers = offers;
    }
}
