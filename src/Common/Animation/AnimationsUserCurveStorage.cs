/*
 * Bake lists the driven curves of each clip that has any, and maps a key made from the clip's name
 * to their place in the list. A reader makes the key from a clip's id with KeyOf, asks
 * HasParamValue for the index and passes that to GetParamValue. A clip is found only if its id
 * equals the hash of the name that Bake used.
 */
using Engine.Animation;
using Pexa.Utils.Animator;

namespace Pexa.Common.Animation;

/// <summary>Singleton with the curves by which clips set animator parameters while they play.</summary>
public struct AnimationsUserCurveStorage : IComponent
{
    public AnimationsUserCurveBlobStorage Storage;

    public static AnimationsUserCurveStorage Bake(AnimationLibrary animations)
    {
        var map = new Dictionary<int, int>();
        var curves = new List<AnimationUserCurveData[]>();
        foreach (var (name, clip) in animations.Clips)
        {
            if (clip.Drives.Count == 0)
                continue;
            map[KeyOf(Hash128.Of(name))] = curves.Count;
            curves.Add([
                .. clip.DrivenParameters()
                    .Select(driven => new AnimationUserCurveData(
                        BlobAnimationCurve.Smooth(driven.keys),
                        new ParameterKey(driven.parameter)
                    )),
            ]);
        }
        return new AnimationsUserCurveStorage { Storage = new AnimationsUserCurveBlobStorage(map, [.. curves]) };
    }

    public readonly bool HasParamValue(int hash, out int index)
    {
        if (Storage.Map.TryGetValue(hash, out index))
            return true;
        // A failed lookup leaves 0, which is the index of the first clip's curves, so it is
        // replaced by one that can't be mistaken for a result.
        index = -1;
        return false;
    }

    public readonly AnimationUserCurveData[] GetParamValue(int index) => Storage.Curves[index];

    /// <summary>Calculates the key under which a clip's curves are stored.</summary>
    public static int KeyOf(Hash128 clip)
    {
        var x = (uint)clip.High;
        var y = (uint)(clip.High >> 32);
        var z = (uint)clip.Low;
        var w = (uint)(clip.Low >> 32);
        // Overflow is part of the hash: unchecked lets products and sums wrap at 32 bits even in a
        // checked build.
        return (int)unchecked(x * 0xB492BF15 + y * 0xD37220E3 + z * 0x7AA2C2BD + w * 0xE16BC89D + 0x7AA07CD3);
    }
}

public sealed record AnimationsUserCurveBlobStorage(Dictionary<int, int> Map, AnimationUserCurveData[][] Curves);

/// <param name="Curve">The parameter's value by seconds from the clip's start.</param>
public sealed record AnimationUserCurveData(BlobAnimationCurve Curve, ParameterKey Param);
