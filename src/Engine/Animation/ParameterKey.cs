namespace Engine.Animation;

/// <summary>Names an animator parameter. The hash alone finds it; the name is for people and may be missing.</summary>
public readonly struct ParameterKey(uint hash, string name = "")
{
    public ParameterKey(string name)
        : this(AnimatorHash.Of(name), name) { }

    public uint Hash => hash;
    public string Name => name ?? "";

    public override string ToString() => Name.Length > 0 ? Name : hash.ToString();
}
