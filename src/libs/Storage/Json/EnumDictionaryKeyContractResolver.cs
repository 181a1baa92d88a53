using System.Globalization;
using Newtonsoft.Json.Serialization;

namespace Kestro.Json;

/// <summary>Writes the keys of dictionaries that are keyed by an enum as numbers. They read back as they are.</summary>
public sealed class EnumDictionaryKeyContractResolver : DefaultContractResolver
{
    public static EnumDictionaryKeyContractResolver Instance { get; } = new();

    protected override JsonDictionaryContract CreateDictionaryContract(Type objectType)
    {
        var contract = base.CreateDictionaryContract(objectType);
        if (contract.DictionaryKeyType is { IsEnum: true } key)
            contract.DictionaryKeyResolver = name =>
                Convert.ToInt64(Enum.Parse(key, name)).ToString(CultureInfo.InvariantCulture);
        return contract;
    }
}
