using Kestro.Json;
using Newtonsoft.Json.Linq;

namespace Kestro.KeyChain;

public interface IKeyChainStorage
{
    /// <summary>Returns a value; empty if it was never set.</summary>
    string? Get(string key);
    void Set(string key, string? value);
}

/// <summary>Stores texts by key in the key chain, which is read and written as a whole each time.</summary>
public sealed class KeyChainStorage(KeyChainBinding keyChain) : IKeyChainStorage
{
    public string? Get(string key) => Read().TryGetValue(key, out var value) ? value.Value<string>() : "";

    public void Set(string key, string? value) => keyChain.SetKeyChainData(AddToJson(key, value));

    public string AddToJson(string key, string? value)
    {
        var data = Read();
        data[key] = value;
        return SealedJson.Write(data);
    }

    JObject Read() => keyChain.GetKeyChainData() is { Length: > 0 } text ? SealedJson.Read(text) : [];
}
