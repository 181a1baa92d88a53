using System.Runtime.CompilerServices;
using Engine.Hosting;
using Engine.Modeling;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Makes simpler versions of meshes for objects that are small on the screen. They are made on another thread,
/// one after the other, because the other cores are needed for drawing.</summary>
/// <param name="waits">False if somebody plays. A mesh is then drawn in full until its simpler versions are
/// made.</param>
sealed class SimplerMeshes(bool waits)
{
    /// <summary>A version must save so many triangles. Objects with the same version are drawn in one call, and another
    /// call costs more than a few triangles.</summary>
    const int WorthSaving = 100;

    /// <summary>A version must also save this share of the triangles. Else there are twice as many versions, which take
    /// megabytes for each hero, and hardly differ.</summary>
    const float ShareWorthSaving = 0.1f;

    /// <summary>How far the vertices of a simpler version may lie beside the surface around them, in pixels. With more,
    /// a body comes through the scarf above it.</summary>
    const float MaxDifference = 0.5f;

    /// <summary>The same for shadows and outlines, whose layers all have one colour.</summary>
    const float MaxShapeDifference = 0.7f;

    /// <summary>Heights on the screen, in pixels, for which there may be a version of their own. Each is used for
    /// objects up to that height.</summary>
    static readonly float[] Heights = [.. Enumerable.Range(0, 20).Select(step => 1920 * MathF.Pow(0.8f, step))];

    readonly ConditionalWeakTable<Mesh, Task<Mesh[]>> painted = [],
        shapes = [];
    Task last = Task.CompletedTask;

    /// <summary>Returns the version for a height on the screen.</summary>
    public Mesh Painted(Mesh mesh, float pixels) => Version(painted, mesh, pixels);

    /// <summary>Returns the version for shadows and outlines. They show no colours, so it has far fewer
    /// vertices.</summary>
    public Mesh Shape(Mesh mesh, float pixels) => Version(shapes, mesh, pixels);

    Mesh Version(ConditionalWeakTable<Mesh, Task<Mesh[]>> made, Mesh mesh, float pixels)
    {
        // A mesh that changes, such as cloth, would need new versions in each frame.
        if (pixels > Heights[0] || mesh.TriangleCount < WorthSaving || mesh.Version > 0)
            return mesh;
        if (!made.TryGetValue(mesh, out var versions))
        {
            versions = last.ContinueWith(_ => Make(mesh, onlyShape: made == shapes), TaskScheduler.Default);
            last = versions;
            made.Add(mesh, versions);
        }
        if (!waits && !versions.IsCompletedSuccessfully)
            return mesh;
        var index = 0;
        while (index + 1 < Heights.Length && pixels <= Heights[index + 1])
            index++;
        return versions.Result[index];
    }

    static Mesh[] Make(Mesh mesh, bool onlyShape)
    {
        var versions = new Mesh[Heights.Length];
        Array.Fill(versions, mesh);
        try
        {
            var reduction = onlyShape
                ? new MeshReduction(MeshReduction.ShapeOf(mesh), movesPoints: true)
                : new MeshReduction(mesh);
            var maxDifference = onlyShape ? MaxShapeDifference : MaxDifference;
            var size = mesh.Bounds.Radius * 2;
            var simplest = mesh;
            for (var i = 0; i < versions.Length; i++)
            {
                var next = reduction.Within(size * maxDifference / Heights[i]);
                var saved = simplest.TriangleCount - next.TriangleCount;
                if (saved >= WorthSaving && saved >= simplest.TriangleCount * ShareWorthSaving)
                    simplest = next;
                versions[i] = simplest;
            }
        }
        catch (Exception error)
        {
            Log.Error($"{mesh} has no simpler versions, and is always drawn whole. {error}");
        }
        return versions;
    }
}
