/*
 * Looks up colour effects in two steps: HasItem turns a hash into an index, and GetPreset returns
 * the effect there by reference, without a copy. Data has to be set before either is called.
 */
using Pexa.Utils.Animator;

namespace Pexa.Common.Character;

/// <summary>Singleton that holds the colour effects of characters, by the hash of their names.</summary>
public struct ColorFillSingletonStorage : IComponent
{
    public ColorFillSingletonBlob Data;

    public readonly bool HasItem(int hash, out int index)
    {
        // The index stays -1 when nothing is found, so it may go to GetPreset only after a result
        // of true.
        index = -1;
        if (Data.Array.Length == 0 || !Data.Map.TryGetValue(hash, out var found))
            return false;
        index = found;
        return true;
    }

    /// <summary>Returns the effect at an index from <see cref="HasItem"/>.</summary>
    public readonly ref readonly ColorFillBlob GetPreset(int index) => ref Data.Array[index];
}

/// <summary>
/// A class, so copies of the singleton share one set of tables.
/// </summary>
public sealed class ColorFillSingletonBlob
{
    /// <summary>
    /// From hash to position in Array.
    /// </summary>
    public Dictionary<int, int> Map = [];
    public ColorFillBlob[] Array = [];
}

public struct ColorFillBlob
{
    public bool Fill;
    public bool Fresnel;
    public bool LoopCurveInStateByLifetime;
    public float LifeTime;
    public float BlendTime;
    public ColorFillData FillData;
    public ColorFresnelData FresnelData;
}

public struct ColorFillData
{
    public GradientBlob FillGradient;
    public BlobAnimationCurve BlendCurve;
}

public struct ColorFresnelData
{
    public BlobAnimationCurve FresnelPower;
    public BlobAnimationCurve FresnelMultiplier;
    public Vector4 FresnelColor;
}
