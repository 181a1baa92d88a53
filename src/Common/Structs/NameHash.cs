using Kestro.QuibGF.State.Utils;

namespace Pexa.Common.Structs;

/// <summary>Refers to an authored object of type T by the hash of its name; 0 stands for none.</summary>
public readonly record struct NameHash<T>(uint Value)
{
    public static NameHash<T> Of(string name) => new(name.Length == 0 ? 0 : SimStateStringUtils.ComputeHash(name));

    public static implicit operator int(NameHash<T> hash) => (int)hash.Value;

    public static implicit operator uint(NameHash<T> hash) => hash.Value;
}
