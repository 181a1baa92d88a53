namespace Pexa.Common.Character;

/// <summary>Where the look of a skin is found in the shared skin tables.</summary>
public struct CharacterSkinReference
{
    public int SkinId;
    public ushort DefaultSkinColor;
    public ushort DefaultHairColor;
    public int SkinGradesCount;
    public int SkinGradesOffset;
    public int MetaShaderCount;
    public int MetaShaderOffset;

    /// <summary>The shader that comes with a grade: the finest one shows off the last that its hero has.</summary>
    public static byte ShaderFor(int grade, int grades, int shaders) => grade == grades - 1 ? (byte)shaders : (byte)0;
}

/// <summary>The skins of the world by id; an unknown id gives a reference full of zeros.</summary>
public struct CharacterSkinReferenceMapBlob : IComponent
{
    public Dictionary<int, CharacterSkinReference> Blob;

    public readonly CharacterSkinReference this[int skinId] => Blob.GetValueOrDefault(skinId);
}
