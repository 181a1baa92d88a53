using System.Runtime.CompilerServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Meshes and textures in the memory of the driver. What has not been drawn for a while is freed. Textures
/// that a camera has drawn exist nowhere else, so they stay until they are released or nobody refers to them any
/// more.</summary>
/// <param name="waitsForForms">False if somebody plays. A mesh is then drawn in full until its simpler versions are
/// made.</param>
sealed class GpuCache(bool waitsForForms)
{
    const int KeepFrames = 1800;

    readonly Dictionary<Mesh, GpuMesh> meshes = [];
    readonly Dictionary<Texture, GpuTexture> textures = [];
    readonly ConditionalWeakTable<RenderTexture, GpuTexture> targets = [];
    readonly List<(WeakReference<RenderTexture> owner, GpuTexture held)> targetsHeld = [];
    readonly SimplerMeshes simpler = new(waitsForForms);
    int numbers,
        skippedMips;
    long frame;

    public GpuMesh this[Mesh mesh]
    {
        get
        {
            var held = Held(mesh);
            if (held.Version == mesh.Version)
                return held;
            held.Version = mesh.Version;
            held.Upload(mesh.Vertices, mesh.Indices);
            return held;
        }
    }

    GpuMesh Held(Mesh mesh)
    {
        if (!meshes.TryGetValue(mesh, out var held))
            meshes[mesh] = held = new GpuMesh { Number = ++numbers };
        held.LastUsed = frame;
        return held;
    }

    /// <summary>Returns a number of the mesh for sorting. The mesh itself may never be needed, only simpler versions of
    /// it.</summary>
    public int NumberOf(Mesh mesh) => Held(mesh).Number;

    /// <summary>Returns the version of a mesh for its height on the screen: what is small needs few
    /// triangles.</summary>
    public GpuMesh this[Mesh mesh, float pixels] => this[simpler.Painted(mesh, pixels)];

    /// <summary>Returns the version of a mesh for its shadow or outline, which show no colours.</summary>
    public GpuMesh ShapeOf(Mesh mesh, float pixels) => this[simpler.Shape(mesh, pixels)];

    public GpuTexture this[Texture texture]
    {
        get
        {
            var held = texture is RenderTexture target
                ? Target(target)
                : textures.GetValueOrDefault(texture) ?? (textures[texture] = New());
            held.LastUsed = frame;
            held.IsAwaited = false;
            if (held.Version == texture.Version)
                return held;
            held.Version = texture.Version;
            held.Upload(texture, skippedMips);
            return held;
        }
    }

    /// <summary>Uploads a texture that is going to be shown soon. It stays even if a level is loaded before.</summary>
    public void Prepare(Texture texture) => this[texture].IsAwaited = true;

    /// <summary>Returns the surface of a texture, for something that draws into it in this frame.</summary>
    public Surface SurfaceOf(RenderTexture target)
    {
        var held = this[target];
        held.LastDrawnInto = frame;
        target.CountDrawing();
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
                held.SkipMips(mipsToSkip);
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
            if (frame - held.LastUsed > (held.IsAwaited ? KeepFrames : frames) && textures.Remove(texture))
                held.Dispose();
    }
}
