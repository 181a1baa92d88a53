using System.Numerics;

namespace Engine.Animation;

/// <summary>The transform of a bone relative to its parent, or a difference from that. The scale can differ by axis,
/// for squash and stretch.</summary>
public struct BonePose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public Vector3 Scale = scale;

    public static BonePose Identity => new(Vector3.Zero, Quaternion.Identity, Vector3.One);
}

public sealed record Bone(string Name, int Parent, BonePose Rest);

/// <summary>The bones of a body, from the root down: a parent always comes before its children.</summary>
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

    /// <summary>The transforms of the bones in the rest pose, relative to the model.</summary>
    public Matrix4x4[] RestWorld { get; }

    public int Count => Bones.Length;

    public int IndexOf(string name) => byName.GetValueOrDefault(name, -1);

    public IEnumerable<string> Names => byName.Keys;

    /// <summary>Metres that a bone of this body moves when a clip's position differs by 1.</summary>
    public float Stride { get; init; } = 1;

    /// <summary>Computes the transforms of all bones in the space of <paramref name="root"/>, from their differences to
    /// the rest pose. The scale of a bone doesn't affect its children: a squashed chest doesn't squash the head. Only
    /// the scale of the first bone affects all.</summary>
    public void Place(ReadOnlySpan<BonePose> pose, in Matrix4x4 root, Span<Matrix4x4> world)
    {
        for (var i = 0; i < Bones.Length; i++)
        {
            var bone = Bones[i];
            var position = bone.Rest.Position + pose[i].Position * Stride;
            if (bone.Parent > 0)
                position *= pose[bone.Parent].Scale;
            var turn =
                Matrix4x4.CreateFromQuaternion(bone.Rest.Rotation * pose[i].Rotation)
                * Matrix4x4.CreateTranslation(position);
            world[i] = turn * (bone.Parent < 0 ? Matrix4x4.CreateScale(pose[i].Scale) * root : world[bone.Parent]);
        }
        for (var i = 1; i < Bones.Length; i++)
            world[i] = Matrix4x4.CreateScale(pose[i].Scale) * world[i];
    }

    /// <summary>Computes the matrices that move the vertices of a mesh from the rest pose to the given one.</summary>
    public void Skin(ReadOnlySpan<Matrix4x4> world, Span<Matrix4x4> skin)
    {
        for (var i = 0; i < Bones.Length; i++)
            skin[i] = inverseRest[i] * world[i];
    }
}
