using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>How much is drawn of an object that may hide the subject of the camera. Sight.glsl reads it as a vector, and
/// the switches are 0 or 1.</summary>
/// <param name="Share">The share of its pixels that is drawn.</param>
/// <param name="HasHole">Whether it has a hole before the subject in place of that.</param>
/// <param name="OpensAtCamera">Whether the hole is wide right at the camera.</param>
/// <param name="KeepsGround">Whether what is below the subject's feet stays solid.</param>
[StructLayout(LayoutKind.Sequential)]
readonly record struct Visibility(float Share, float HasHole = 0, float OpensAtCamera = 0, float KeepsGround = 0)
{
    public static readonly Visibility Full = new(1),
        Holed = new(1, HasHole: 1, OpensAtCamera: 1, KeepsGround: 1),
        Landscape = Holed with { OpensAtCamera = 0 };

    /// <summary>Returns whether an object in a box needs a shader that leaves out pixels.</summary>
    public bool IsReduced(in Sight sight, in Bounds box) =>
        sight.ToSubject.W > 0 && (Share < 1 || HasHole > 0 && sight.MayBeHiddenBy(box));

    public Vector4 AsVector => new(Share, HasHole, OpensAtCamera, KeepsGround);
}
