namespace Pexa.Common.Character;

/// <summary>Says where the shared tables hold the grades and shaders of a skin.</summary>
public struct CharacterSkinReference
{
    public int SkinId;
    public ushort DefaultSkinColor;
    public ushort DefaultHairColor;
    public int SkinGradesCount;
    public int SkinGradesOffset;
    public int MetaShaderCount;
    public int MetaShaderOffset;

    /// <summary>The shader that comes with a grade. The highest grade gets the last shader of the skin, to show it off;
    /// the others get the plain one.</summary>
    public static byte ShaderFor(int grade, int grades, int shaders) => grade == grades - 1 ? (byte)shaders : (byte)0;
}

/// <summary>Singleton that lists the skins by id; an unknown id gives a reference full of zeros.</summary>
public struct CharacterSkinReferenceMapBlob : IComponent
{
    public Dictionary<int, CharacterSkinReference> Blob;

    public readonly CharacterSkinReference this[int skinId] => Blob.GetValueOrDefault(skinId);
}
