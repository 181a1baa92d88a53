using System.Globalization;
using Newtonsoft.Json.Serialization;

namespace Kestro.Json;

/// <summary>Writes dictionary keys of enum types as numbers. They can be read without this class.</summary>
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
