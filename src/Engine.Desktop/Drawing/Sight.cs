using System.Numerics;
using Engine.Maths;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>The line from a camera to its subject, the hero that it films. Whatever hides that hero is seen
/// through.</summary>
readonly struct Sight
{
    /// <summary>Radius around the line beyond which nothing is seen through. The holes of Sight.glsl
    /// are narrower.</summary>
    const float CoveredRadius = 2.7f;

    /// <summary>Half the width and height of a hero, in metres.</summary>
    public const float HalfWidth = 0.45f,
        HalfHeight = 0.8f;

    /// <summary>What remains of whatever is seen through, so that nobody runs into it: two of 16 pixels.</summary>
    public const float Trace = 2 / 16f;

    /// <summary>Heroes begin to fade when this share of the subject is hidden by all heroes together, and are gone at
    /// the second.</summary>
    const float HidesMuch = 0.2f,
        HidesAll = 0.4f;

    /// <summary>The numbers that Sight.glsl needs too.</summary>
    public static readonly string[] Defines =
    [
        FormattableString.Invariant($"HALF_HEIGHT {HalfHeight}"),
        FormattableString.Invariant($"TRACE {Trace}"),
    ];

    public readonly Vector3 Eye;

    /// <summary>Direction to the subject, and in W its distance; zero without a subject.</summary>
    public readonly Vector4 ToSubject;

    public Vector3 Subject => Eye + ToSubject.AsVector3() * ToSubject.W;

    public readonly bool IsSubjectDown;

    /// <summary>Height of the ground under the subject, or under the camera. Below it only whole things are seen
    /// through.</summary>
    public float Feet => Math.Min(Eye.Y, Subject.Y - HalfHeight);

    public Sight(Camera camera)
    {
        Eye = camera.Position;
        IsSubjectDown = camera.IsSubjectDown;
        if (camera.Subject - camera.Position is { } offset)
            ToSubject = new Vector4(offset.NormalizeOrZero(), offset.Length());
    }

    /// <summary>Returns whether something in a box may hide the subject from the camera. The ground below both never
    /// does.</summary>
    public bool MayBeHiddenBy(in Bounds box)
    {
        if (ToSubject.W <= 0 || box.Max.Y < Feet)
            return false;
        var (from, to) = (0f, ToSubject.W);
        for (var axis = 0; axis < 3; axis++)
        {
            var low = box.Min[axis] - CoveredRadius - Eye[axis];
            var high = box.Max[axis] + CoveredRadius - Eye[axis];
            var slope = ToSubject[axis];
            if (MathF.Abs(slope) < 1e-5f)
            {
                if (low > 0 || high < 0)
                    return false;
                continue;
            }
            from = Math.Max(from, Math.Min(low / slope, high / slope));
            to = Math.Min(to, Math.Max(low / slope, high / slope));
        }
        return from <= to;
    }

    /// <summary>Returns which parts of the subject are behind another hero: a bit for each cell of a grid over the
    /// subject. So it can be told what several heroes hide together.</summary>
    /// <param name="height">With a top hat, for example, in metres.</param>
    public ulong HiddenBy(in Matrix4x4 hero, float height)
    {
        var up = new Vector3(hero.M21, hero.M22, hero.M23);
        var middle = hero.Translation + up * HalfHeight - Eye;
        var direction = ToSubject.AsVector3();
        var away = Vector3.Dot(middle, direction);
        // Of two heroes at the same distance, none hides the other.
        var before = Math.Min(1, (ToSubject.W - away) * 4 - 1);
        if (away < 0.1f || before <= 0)
            return 0;

        // Both are compared at the distance of the subject, where a hero who is nearer looks larger.
        var larger = ToSubject.W / away;
        var beside = middle * larger - direction * ToSubject.W;
        var side = Vector3.Cross(Vector3.UnitY, direction).NormalizeOrZero();
        var scale = larger * up.Length() * before;
        var x = Vector3.Dot(beside, side) / HalfWidth;
        var y = Vector3.Dot(beside, Vector3.Cross(direction, side)) / HalfHeight;
        var top = Math.Max(scale, scale * (height / HalfHeight - 1));
        var cells = 0ul;
        for (var cell = 0; cell < 64; cell++)
            if (
                MathF.Abs(x - Middle(cell & 7)) < scale
                && Middle(cell >> 3) - y is var above
                && above > -scale
                && above < top
            )
                cells |= 1ul << cell;
        return cells;

        static float Middle(int cell) => (cell - 3.5f) / 4;
    }

    /// <summary>Returns how far a hero is seen through who hides some cells of the subject, while all heroes together hide
    /// others too. Up to a fifth of it they stay solid: the rival that one hits often stands on the camera's side.
    /// Who hides only an edge always does.</summary>
    public static float Fade(ulong hidden, ulong hiddenByAll) =>
        Math.Clamp((Share(hiddenByAll) - HidesMuch) / (HidesAll - HidesMuch), 0, 1) * Math.Min(1, Share(hidden) * 4);

    static float Share(ulong cells) => BitOperations.PopCount(cells) / 64f;
}
