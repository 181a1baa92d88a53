namespace Engine.Animation;

/// <summary>Identifies an animator parameter by its hash. The name is only for messages, and may be missing.</summary>
public readonly struct ParameterKey(uint hash, string name = "")
{
    public ParameterKey(string name)
        : this(AnimatorHash.Of(name), name) { }

    public uint Hash => hash;
    public string Name => name ?? "";

    public override string ToString() => Name.Length > 0 ? Name : hash.ToString();
}
