namespace Engine.Animation;

/// <summary>Names a parameter or state of an animator. Its hash is what counts; the name is there to be read.</summary>
public readonly struct ParameterKey(string? name, uint hash) : IEquatable<ParameterKey>
{
    public readonly string? Name = name;
    public readonly uint Hash = hash;

    public ParameterKey(string name) : this(name, AnimatorHash.Of(name)) { }
    public ParameterKey(uint hash) : this(null, hash) { }

    public bool Equals(ParameterKey other) => Hash == other.Hash;
    public override bool Equals(object? other) => other is ParameterKey key && Equals(key);
    public override int GetHashCode() => (int)Hash;
    public override string ToString() => Name ?? Hash.ToString();

    public static implicit operator ParameterKey(string name) => new(name);
    public static implicit operator ParameterKey(uint hash) => new(hash);
    public static bool operator ==(ParameterKey a, ParameterKey b) => a.Hash == b.Hash;
    public static bool operator !=(ParameterKey a, ParameterKey b) => a.Hash != b.Hash;
}
