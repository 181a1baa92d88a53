using System.Numerics;
using Engine.Maths;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>The line from a camera to its subject, the hero that it films. Whatever hides that hero is seen
/// through.</summary>
readonly struct Sight
{
    /// <summary>Radius around the line beyond which nothing is seen through. World.glsl opens no further.</summary>
    const float CoveredRadius = 2;

    /// <summary>Half the width and height of a hero, in metres.</summary>
    const float HalfWidth = 0.45f,
        HalfHeight = 0.8f;

    /// <summary>A hero begins to fade when this share of the subject is behind them, and is gone at the second.</summary>
    const float HidesMuch = 0.85f,
        HidesAll = 0.95f;

    public readonly Vector3 Eye;

    /// <summary>Direction to the subject, and in W its distance; zero without a subject.</summary>
    public readonly Vector4 ToSubject;

    public Sight(Camera camera)
    {
        Eye = camera.Position;
        if (camera.Subject - camera.Position is { } offset)
            ToSubject = new Vector4(offset.NormalizeOrZero(), offset.Length());
    }

    /// <summary>Returns whether something in a box may hide the subject from the camera. The ground below both never
    /// does.</summary>
    public bool MayBeHiddenBy(in Bounds box)
    {
        var feet = Math.Min(Eye.Y, Eye.Y + ToSubject.Y * ToSubject.W - HalfHeight);
        if (ToSubject.W <= 0 || box.Max.Y < feet)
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

    /// <summary>Returns how much of the subject is behind another hero, from 0 to 1.</summary>
    public float HiddenBy(in Matrix4x4 hero)
    {
        var up = new Vector3(hero.M21, hero.M22, hero.M23);
        var middle = hero.Translation + up * HalfHeight - Eye;
        var direction = ToSubject.AsVector3();
        var away = Vector3.Dot(middle, direction);
        var before = ToSubject.W - away;
        if (away < 0.1f || before <= 0)
            return 0;

        // Both are compared at the distance of the subject, where a hero who is nearer looks larger.
        var larger = ToSubject.W / away;
        var beside = middle * larger - direction * ToSubject.W;
        var side = Vector3.Cross(Vector3.UnitY, direction).NormalizeOrZero();
        var scale = larger * up.Length();
        // Of two heroes at the same distance, none hides the other.
        return Math.Min(1, before * 2)
            * Overlap(Vector3.Dot(beside, side), HalfWidth)
            * Overlap(Vector3.Dot(beside, Vector3.Cross(direction, side)), HalfHeight);

        float Overlap(float offset, float half) =>
            Math.Clamp((half * scale + half - MathF.Abs(offset)) / (half * 2), 0, 1);
    }

    /// <summary>Returns how far a hero is seen through who hides this share of the subject. They stay solid unless it is
    /// nearly all: the rival that one hits often stands on the camera's side.</summary>
    public static float Fade(float hidden) => Math.Clamp((hidden - HidesMuch) / (HidesAll - HidesMuch), 0, 1);
}
