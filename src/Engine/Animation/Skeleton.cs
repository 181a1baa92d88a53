using System.Numerics;

namespace Engine.Animation;

/// <summary>Place of one bone in its parent. The scale may differ by axis: squash and stretch live from it.</summary>
public struct BonePose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public Vector3 Scale = scale;

    public static BonePose Identity => new(Vector3.Zero, Quaternion.Identity, Vector3.One);

    public readonly Matrix4x4 Matrix =>
        Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Rotation) * Matrix4x4.CreateTranslation(Position);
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
        Place([.. Bones.Select(bone => bone.Rest)], Matrix4x4.Identity, rest);
        RestWorld = rest;
        inverseRest = [.. rest.Select(matrix => Matrix4x4.Invert(matrix, out var inverse) ? inverse : Matrix4x4.Identity)];
    }

    public Bone[] Bones { get; }

    /// <summary>Bones in model space at rest.</summary>
    public Matrix4x4[] RestWorld { get; }

    public int Count => Bones.Length;
    public int IndexOf(string name) => byName.GetValueOrDefault(name, -1);
    public IEnumerable<string> Names => byName.Keys;

    /// <summary>Bones in the space of <paramref name="root"/>, from their places in their parents.</summary>
    public void Place(ReadOnlySpan<BonePose> pose, in Matrix4x4 root, Span<Matrix4x4> world)
    {
        for (var i = 0; i < Bones.Length; i++)
            world[i] = pose[i].Matrix * (Bones[i].Parent < 0 ? root : world[Bones[i].Parent]);
    }

    /// <summary>What moves the vertices of a mesh that was made at rest.</summary>
    public void Skin(ReadOnlySpan<Matrix4x4> world, Span<Matrix4x4> skin)
    {
        for (var i = 0; i < Bones.Length; i++) skin[i] = inverseRest[i] * world[i];
    }
}
