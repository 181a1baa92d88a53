using System.Numerics;

namespace Engine.Rendering;

/// <summary>All that there is to see, as data. Worlds and menus write it; whatever draws only reads it.</summary>
public sealed class RenderScene
{
    readonly List<MeshInstance> instances = [];
    StaticPart[]? statics;

    /// <summary>The settings it was last drawn with, which also know how long frames take. Null without a window.</summary>
    public RenderSettings? DrawnWith { get; set; }

    public IReadOnlyList<MeshInstance> Instances => instances;
    public List<Camera> Cameras { get; } = [];
    public List<PointLight> Lights { get; } = [];
    public List<ParticleCloud> Particles { get; } = [];
    public List<Trail> Trails { get; } = [];
    public List<Decal> Decals { get; } = [];
    public DebugLines Debug { get; } = new();
    public Overlay Overlay { get; init; } = new();

    /// <summary>Menus and labels: on the screen over everything else, or among the things of the world.</summary>
    public List<CanvasPicture> Canvases { get; } = [];

    /// <summary>Distances of letters to their outlines, for the canvases.</summary>
    public Atlas? Letters { get; set; }

    /// <summary>Size of the window in pixels.</summary>
    public Vector2 Screen { get; set; } = new(1280, 720);

    /// <summary>Before the scene is drawn: the last moment to change it.</summary>
    public event Action? Preparing;

    public void Prepare() => Preparing?.Invoke();

    /// <summary>Draws at once, for those who need a picture now. Null where nothing is drawn.</summary>
    public IInstantDrawing? Instant { get; set; }
    public MaterialRegistry Materials { get; } = new();
    public TemporaryTextures Temporary { get; } = new();
    public Sun Sun { get; set; } = new();
    public Sky Sky { get; set; } = new();
    public Fog Fog { get; set; } = new();

    /// <summary>Values that every shader sees, under objects and materials.</summary>
    public PropertyBlock Globals { get; } = new();
    public Dictionary<ShaderProperty, Texture> GlobalTextures { get; } = [];

    /// <summary>What never moves, in large parts. The first call after one of these things came or went takes a while; drawing makes it
    /// if nobody did before.</summary>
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
        instances[last.Slot = instance.Slot] = last;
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

    /// <summary>After a frame was drawn: forgets what is said anew each frame.</summary>
    public void EndFrame(float delta)
    {
        Overlay.Clear();
        Debug.Age(delta);
        Temporary.Age(delta);
    }
}

/// <summary>Materials made at run time, by number. Numbers start at 1 and are never used twice.</summary>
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
