using System.Numerics;

namespace Engine.Animation;

/// <summary>Place of one bone in its parent, or a difference from that place. The scale may differ by axis: squash and stretch
/// live from it.</summary>
public struct BonePose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public Vector3 Scale = scale;

    public static BonePose Identity => new(Vector3.Zero, Quaternion.Identity, Vector3.One);
}

public sealed record Bone(string Name, int Parent, BonePose Rest);

/// <summary>Bones from the root down: a parent always stands before its children.</summary>
public sealed class Skeleton
{
    readonly Dictionary<string, int> byName;
    readonly Matrix4x4[] inverseRest;

    public Skeleton(IReadOnlyList<Bone> bones)
    {
        Bones = [.. bones];
        byName = Bones.Select((bone, index) => (bone.Name, index)).ToDictionary(pair => pair.Name, pair => pair.index);
        if (Bones.Where((bone, index) => bone.Parent >= index).FirstOrDefault() is { } wrong)
            throw new ArgumentException($"Bone {wrong.Name} stands before its parent.");
        var rest = new Matrix4x4[Bones.Length];
        var still = new BonePose[Bones.Length];
        Array.Fill(still, BonePose.Identity);
        Place(still, Matrix4x4.Identity, rest);
        RestWorld = rest;
        inverseRest =
        [
            .. rest.Select(matrix => Matrix4x4.Invert(matrix, out var inverse) ? inverse : Matrix4x4.Identity),
        ];
    }

    public Bone[] Bones { get; }

    /// <summary>Bones in model space at rest.</summary>
    public Matrix4x4[] RestWorld { get; }

    public int Count => Bones.Length;

    public int IndexOf(string name) => byName.GetValueOrDefault(name, -1);

    public IEnumerable<string> Names => byName.Keys;

    /// <summary>How far this body moves for a difference of 1 in a clip's positions.</summary>
    public float Stride { get; init; } = 1;

    /// <summary>Bones in the space of <paramref name="root"/>, from their differences from rest. A bone's scale stays its own:
    /// a squashed chest does not squash the head. Only that of the first one is everybody's.</summary>
    public void Place(ReadOnlySpan<BonePose> pose, in Matrix4x4 root, Span<Matrix4x4> world)
    {
        for (var i = 0; i < Bones.Length; i++)
        {
            var (bone, rest) = (Bones[i], Bones[i].Rest);
            var at = rest.Position + pose[i].Position * Stride;
            if (bone.Parent > 0)
                at *= pose[bone.Parent].Scale;
            var turn =
                Matrix4x4.CreateFromQuaternion(rest.Rotation * pose[i].Rotation) * Matrix4x4.CreateTranslation(at);
            world[i] = turn * (bone.Parent < 0 ? Matrix4x4.CreateScale(pose[i].Scale) * root : world[bone.Parent]);
        }
        for (var i = 1; i < Bones.Length; i++)
            world[i] = Matrix4x4.CreateScale(pose[i].Scale) * world[i];
    }

    /// <summary>What moves the vertices of a mesh that was made at rest.</summary>
    public void Skin(ReadOnlySpan<Matrix4x4> world, Span<Matrix4x4> skin)
    {
        for (var i = 0; i < Bones.Length; i++)
            skin[i] = inverseRest[i] * world[i];
    }
}
