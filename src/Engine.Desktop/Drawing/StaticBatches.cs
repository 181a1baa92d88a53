using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>The parts of a scene that never move, in the memory of the driver.</summary>
sealed class StaticBatches : IDisposable
{
    public sealed class Batch(StaticPart part, int index) : IDisposable
    {
        public readonly Mesh Whole = part.Mesh;

        /// <summary>The whole mesh in the memory of the driver, set anew for each frame. Simpler ones would show:
        /// bands and stars lie so close above a wall that it comes through them.</summary>
        public GpuMesh Mesh = null!;
        public readonly GpuMesh? Shadow = part.Shadow is { } shadow ? Upload(shadow) : null;
        public readonly Bounds Bounds = part.Mesh.Bounds;

        /// <summary>A box around each object of the batch.</summary>
        public readonly Bounds[] Boxes = [.. part.Objects.Select(merged => merged.Box)];

        /// <summary>The thing that each of these objects belongs to.</summary>
        public readonly int[] Things = [.. part.Objects.Select(merged => merged.Thing)];
        public readonly ShaderKind Kind = Renderer.KindOf(part.Material);
        public readonly int Pattern = part.Pattern,
            Layer = part.Layer,
            Index = index;
        public float Distance;

        static GpuMesh Upload(Mesh mesh)
        {
            var held = new GpuMesh();
            held.Upload(mesh.Vertices, mesh.Indices);
            return held;
        }

        public void Dispose() => Shadow?.Dispose();
    }

    readonly List<Batch> batches = [];

    public IReadOnlyList<Batch> Batches => batches;
    public StaticPart[]? Parts { get; private set; }
    public SeenThings Things { get; private set; } = new([]);

    /// <summary>Loads the parts of the scene. Returns whether they have changed.</summary>
    public bool Update(RenderScene scene)
    {
        if (Parts == scene.MergeStatics())
            return false;
        Parts = scene.MergeStatics();
        Dispose();
        foreach (var part in Parts)
            batches.Add(new Batch(part, batches.Count));
        Things = new SeenThings(Parts);
        return true;
    }

    /// <summary>Sorts the batches by their distance. Where two surfaces lie on each other, the order decides which one is
    /// seen, so batches at the same distance always have the same order. Otherwise such pixels would flicker.</summary>
    public void SortFrom(Vector3 eye)
    {
        foreach (var batch in batches)
            batch.Distance = Vector3.DistanceSquared(eye, Vector3.Clamp(eye, batch.Bounds.Min, batch.Bounds.Max));
        batches.Sort(
            static (a, b) => a.Distance == b.Distance ? a.Index.CompareTo(b.Index) : a.Distance.CompareTo(b.Distance)
        );
    }

    public void Dispose()
    {
        foreach (var batch in batches)
            batch.Dispose();
        batches.Clear();
    }
}
