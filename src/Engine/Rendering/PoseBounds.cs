using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Rendering;

/// <summary>Finds boxes around bodies in their present pose. Each vertex lies between the points to which its bones would
/// move it, so a body never reaches beyond the boxes of its bones.</summary>
public sealed class PoseBounds
{
    /// <summary>Boxes around the vertices that each bone moves, in the rest pose; null for a bone without any.</summary>
    sealed record BoneBoxes(int Version, Bounds?[] Boxes);

    readonly ConditionalWeakTable<Mesh, BoneBoxes> known = [];

    /// <summary>Returns a box in the world around everything that an instance shows.</summary>
    public Bounds Of(MeshInstance instance)
    {
        var mesh = instance.Mesh;
        if (!mesh.IsSkinned || instance.Bones is not { } pose)
            return mesh.Bounds.Transformed(instance.Transform);
        if (!known.TryGetValue(mesh, out var bones) || bones.Version != mesh.Version)
            known.AddOrUpdate(mesh, bones = new BoneBoxes(mesh.Version, BoxesOf(mesh)));
        Bounds? all = null;
        for (var bone = 0; bone < Math.Min(pose.Length, bones.Boxes.Length); bone++)
            if (bones.Boxes[bone]?.Transformed(pose[bone] * instance.Transform) is { } box)
                all = all?.Union(box) ?? box;
        return all ?? mesh.Bounds.Transformed(instance.Transform);
    }

    static Bounds?[] BoxesOf(Mesh mesh)
    {
        var boxes = new Bounds?[byte.MaxValue + 1];
        foreach (ref readonly var vertex in mesh.Vertices.AsSpan())
            for (var shift = 0; shift < 32; shift += 8)
                if ((byte)(vertex.Weights >> shift) > 0)
                {
                    ref var box = ref boxes[(byte)(vertex.Bones >> shift)];
                    var point = new Bounds(vertex.Position, vertex.Position);
                    box = box?.Union(point) ?? point;
                }
        return boxes;
    }
}
