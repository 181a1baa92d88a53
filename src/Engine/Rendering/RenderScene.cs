using System.Numerics;

namespace Engine.Rendering;

/// <summary>Everything that is visible, as data. Worlds and menus write it; the renderer only reads it.</summary>
public sealed class RenderScene
{
    readonly List<MeshInstance> instances = [];
    StaticPart[]? statics;

    /// <summary>The settings that the scene was last drawn with, which also hold frame times. Null without a
    /// window.</summary>
    public RenderSettings? DrawnWith { get; set; }

    public IReadOnlyList<MeshInstance> Instances => instances;
    public List<Camera> Cameras { get; } = [];
    public List<PointLight> Lights { get; } = [];
    public List<ParticleCloud> Particles { get; } = [];
    public List<Trail> Trails { get; } = [];
    public List<Decal> Decals { get; } = [];
    public DebugLines Debug { get; } = new();
    public Overlay Overlay { get; init; } = new();

    /// <summary>Pictures of the canvases. They lie on the screen over everything else, or stand in the world.</summary>
    public List<CanvasPicture> Canvases { get; } = [];

    /// <summary>Whether canvases are drawn although an opaque one covers them, so that the driver is ready when they are
    /// seen.</summary>
    public bool DrawsHiddenCanvases { get; set; }

    /// <summary>Textures that are going to be shown soon. The driver gets one in each frame, since a large one takes a
    /// while.</summary>
    public Queue<Texture> ShownSoon { get; } = [];

    /// <summary>Whether the loading screen begins to open in the next frame. This frame then draws the whole world below
    /// it: the first time takes longest, and nobody sees it.</summary>
    public bool OpensNext { get; set; }

    /// <summary>The atlas with the letters of the canvases, as distances to their outlines.</summary>
    public Atlas? Letters { get; set; }

    /// <summary>Size of the window in pixels.</summary>
    public Vector2 Screen { get; set; } = new(1280, 720);

    /// <summary>Raised before the scene is drawn, at the last moment when it can be changed.</summary>
    public event Action? Preparing;

    public void Prepare() => Preparing?.Invoke();

    /// <summary>Draws pictures that are needed at once. Null where nothing is drawn.</summary>
    public IInstantDrawing? Instant { get; set; }
    public MaterialRegistry Materials { get; } = new();
    public TemporaryTextures Temporary { get; } = new();
    public Sun Sun { get; set; } = new();
    public Sky Sky { get; set; } = new();
    public Fog Fog { get; set; } = new();

    /// <summary>Shader properties for all objects. Materials and single objects override them.</summary>
    public PropertyBlock Globals { get; } = new();
    public Dictionary<ShaderProperty, Texture> GlobalTextures { get; } = [];

    /// <summary>Returns all static objects, merged into large parts. After a static object was added or removed, the
    /// next call takes a while. Drawing calls it too.</summary>
    public StaticPart[] MergeStatics() => statics ??= StaticPart.Merge(instances);

    public MeshInstance Add(Mesh mesh, Material material) => Add(new MeshInstance(mesh, material));

    public MeshInstance Add(MeshInstance instance)
    {
        if (instance.Slot >= 0)
            throw new InvalidOperationException($"{instance.Mesh} is in a scene already.");
        instance.Slot = instances.Count;
        instances.Add(instance);
        if (instance.IsStatic)
            statics = null;
        return instance;
    }

    public void Remove(MeshInstance instance)
    {
        if ((uint)instance.Slot >= (uint)instances.Count || instances[instance.Slot] != instance)
            return;
        var last = instances[^1];
        last.Slot = instance.Slot;
        instances[last.Slot] = last;
        instances.RemoveAt(instances.Count - 1);
        instance.Slot = -1;
        if (instance.IsStatic)
            statics = null;
    }

    public void Clear()
    {
        foreach (var instance in instances)
            instance.Slot = -1;
        instances.Clear();
        Lights.Clear();
        Particles.Clear();
        Trails.Clear();
        Decals.Clear();
        statics = null;
    }

    /// <summary>Called after a frame was drawn. Removes what is added anew in each frame.</summary>
    public void EndFrame(float delta)
    {
        Overlay.Clear();
        Debug.Age(delta);
        Temporary.Age(delta);
        OpensNext = false;
    }
}

/// <summary>Materials made at run time, by number. Numbers start at 1 and are never reused.</summary>
public sealed class MaterialRegistry
{
    readonly Dictionary<int, Material> materials = [];
    int last;

    public int Count => materials.Count;

    public int Register(Material material)
    {
        materials[++last] = material;
        return last;
    }

    public Material? Get(int id) => materials.GetValueOrDefault(id);

    public bool Unregister(int id) => materials.Remove(id);
}
