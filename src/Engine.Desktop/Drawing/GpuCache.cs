using System.Runtime.CompilerServices;
using Engine.Modeling;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Meshes and textures that the driver holds. What was not drawn for a while is given back; but what was drawn into
/// exists nowhere else, and stays until it is released or nobody has it any more.</summary>
sealed class GpuCache
{
    const int KeepFrames = 1800;

    /// <summary>A mesh of fewer triangles has no coarser forms.</summary>
    const int WorthCoarser = 300;

    /// <summary>Skinned meshes of so many triangles are characters; those of fewer are coins and the like.</summary>
    const int SmallestCharacter = 1500;

    /// <summary>The coarser forms of a mesh, by how many pixels high it is seen at the most.</summary>
    sealed record Levels(Mesh UpTo240, Mesh UpTo100, Mesh UpTo40);

    readonly Dictionary<Mesh, GpuMesh> meshes = [];
    readonly Dictionary<Texture, GpuTexture> textures = [];
    readonly ConditionalWeakTable<RenderTexture, GpuTexture> targets = [];
    readonly List<(WeakReference<RenderTexture> owner, GpuTexture held)> targetsHeld = [];
    readonly ConditionalWeakTable<Mesh, Levels> coarser = [];
    int numbers,
        skippedMips;
    long frame;

    public GpuMesh this[Mesh mesh]
    {
        get
        {
            if (!meshes.TryGetValue(mesh, out var held))
                meshes[mesh] = held = new GpuMesh { Number = ++numbers };
            held.LastUsed = frame;
            if (held.Version == mesh.Version)
                return held;
            held.Version = mesh.Version;
            held.Upload(mesh.Vertices, mesh.Indices);
            return held;
        }
    }

    /// <summary>Returns the version of a mesh for its height on the screen: what is small needs few
    /// triangles.</summary>
    public GpuMesh this[Mesh mesh, float pixels]
    {
        get
        {
            // A mesh that changes, such as cloth, would need new coarser forms in each frame.
            if (pixels > 240 || mesh.TriangleCount < WorthCoarser || mesh.Version > 0)
                return this[mesh];
            if (!coarser.TryGetValue(mesh, out var levels))
            {
                var isCharacter = mesh.IsSkinned && mesh.TriangleCount >= SmallestCharacter;
                coarser.Add(mesh, levels = isCharacter ? CoarserCharacter(mesh) : CoarserThing(mesh));
            }
            return this[
                pixels > 100 ? levels.UpTo240
                : pixels > 40 ? levels.UpTo100
                : levels.UpTo40
            ];
        }
    }

    static Levels CoarserCharacter(Mesh mesh)
    {
        var far = Simplifier.Coarser(mesh, mesh.Bounds.Size.Y / 16);
        return new Levels(Simplifier.Coarser(mesh, mesh.Bounds.Size.Y / 27), far, far);
    }

    static Levels CoarserThing(Mesh mesh)
    {
        var (width, height, depth) = (mesh.Bounds.Size.X, mesh.Bounds.Size.Y, mesh.Bounds.Size.Z);
        var size = Math.Max(width, Math.Max(height, depth));
        return new Levels(mesh, At(20), At(10));

        Mesh At(int cells) => Simplifier.Coarser(mesh, size / cells, keepsEdges: true);
    }

    public GpuTexture this[Texture texture]
    {
        get
        {
            var held = texture is RenderTexture target
                ? Target(target)
                : textures.GetValueOrDefault(texture) ?? (textures[texture] = New());
            held.LastUsed = frame;
            if (held.Version == texture.Version)
                return held;
            held.Version = texture.Version;
            held.Upload(texture, skippedMips);
            return held;
        }
    }

    /// <summary>Returns the surface of a texture, for a camera that draws into it in this frame.</summary>
    public Surface SurfaceOf(RenderTexture target)
    {
        var held = this[target];
        held.LastDrawnInto = frame;
        return held.Surface;
    }

    GpuTexture New() => new() { Number = ++numbers };

    GpuTexture Target(RenderTexture target)
    {
        if (targets.TryGetValue(target, out var held))
            return held;
        targets.Add(target, held = New());
        targetsHeld.Add((new WeakReference<RenderTexture>(target), held));
        return held;
    }

    public void NextFrame(int mipsToSkip)
    {
        if (skippedMips != mipsToSkip)
            foreach (var held in textures.Values)
                held.Version = -1;
        skippedMips = mipsToSkip;
        for (var i = targetsHeld.Count - 1; i >= 0; i--)
        {
            var (owner, held) = targetsHeld[i];
            if (owner.TryGetTarget(out var target) && target.Version == held.Version)
            {
                // Its camera does not draw at present, such as that of the menus during a match.
                if (held.LastDrawnInto < frame)
                    held.Surface.DropDepthAndSamples();
                continue;
            }
            if (target != null)
                targets.Remove(target);
            targetsHeld.RemoveAt(i);
            held.Dispose();
        }
        if (++frame % 600 == 0)
            DropUnused(KeepFrames);
    }

    /// <summary>Frees whatever has not been drawn for more than this many frames.</summary>
    public void DropUnused(int frames)
    {
        foreach (var (mesh, held) in meshes)
            if (frame - held.LastUsed > frames && meshes.Remove(mesh))
                held.Dispose();
        foreach (var (texture, held) in textures)
            if (frame - held.LastUsed > frames && textures.Remove(texture))
                held.Dispose();
    }
}
