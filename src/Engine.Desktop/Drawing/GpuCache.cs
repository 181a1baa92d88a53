using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Meshes and textures that the driver holds. What was not drawn for a while is given back.</summary>
sealed class GpuCache
{
    const int KeepFrames = 1800;

    readonly Dictionary<Mesh, GpuMesh> meshes = [];
    readonly Dictionary<Texture, GpuTexture> textures = [];
    int numbers;
    long frame;

    public GpuMesh this[Mesh mesh]
    {
        get
        {
            if (!meshes.TryGetValue(mesh, out var held)) meshes[mesh] = held = new GpuMesh { Number = ++numbers };
            held.LastUsed = frame;
            if (held.Version == mesh.Version) return held;
            held.Version = mesh.Version;
            held.Upload(mesh.Vertices, mesh.Indices);
            return held;
        }
    }

    public GpuTexture this[Texture texture]
    {
        get
        {
            if (!textures.TryGetValue(texture, out var held)) textures[texture] = held = new GpuTexture { Number = ++numbers };
            held.LastUsed = frame;
            if (held.Version == texture.Version) return held;
            held.Version = texture.Version;
            held.Upload(texture);
            return held;
        }
    }

    public void NextFrame()
    {
        if (++frame % 600 != 0) return;
        foreach (var (mesh, held) in meshes)
            if (frame - held.LastUsed > KeepFrames && meshes.Remove(mesh)) held.Dispose();
        foreach (var (texture, held) in textures)
            if (frame - held.LastUsed > KeepFrames && textures.Remove(texture)) held.Dispose();
    }
}
