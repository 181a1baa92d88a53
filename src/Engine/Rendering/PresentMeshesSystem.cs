using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Rendering;

/// <summary>Shows the seen entities of a world in its <see cref="RenderScene"/>: one instance each, made when it appears and
/// taken out when it is gone, disabled or hidden.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class PresentMeshesSystem : SystemBase
{
    struct Shown
    {
        public MeshInstance? Instance;
        public int Version;
        public long Frame;
    }

    static readonly PropertyReader[] Readers = [.. FindReaders()];

    readonly List<int> used = [];
    Shown[] shown = new Shown[256];
    Query seen = null!;
    RenderScene? scene;
    long frame;

    protected override void OnCreate()
    {
        Require<RenderSceneLink>();
        seen = Query().All<RenderMesh, LocalToWorld>().None<DisableRendering>();
    }

    protected override void OnUpdate()
    {
        var wanted = World.Singleton<RenderSceneLink>().Scene;
        if (wanted != scene)
            OnStopRunning();
        scene = wanted;
        frame++;
        foreach (var chunk in seen.Chunks)
            Show(chunk, wanted);
        for (var i = used.Count - 1; i >= 0; i--)
        {
            ref var place = ref shown[used[i]];
            if (place.Frame == frame)
                continue;
            wanted.Remove(place.Instance!);
            place.Instance = null;
            used[i] = used[^1];
            used.RemoveAt(used.Count - 1);
        }
    }

    void Show(ChunkRows chunk, RenderScene scene)
    {
        var meshes = chunk.Span<RenderMesh>();
        var places = chunk.Span<LocalToWorld>();
        var filters = chunk.Span<RenderFilterSettings>();
        var poses = chunk.Span<SkinPose>();
        var still = chunk.Has<StaticRendering>();
        for (var i = 0; i < meshes.Length; i++)
        {
            ref var look = ref meshes[i];
            var material = look.MaterialId != 0 ? scene.Materials.Get(look.MaterialId) ?? look.Material : look.Material;
            if (look.Mesh == null || material == null || !chunk.Passes(i))
                continue;

            // A level gets its places a frame after it is filled, and must not be merged before that too.
            if (still && places[i].Value == default)
                continue;
            var instance = InstanceOf(
                chunk.Entities[i],
                look.Mesh,
                material,
                still,
                scene,
                places[i].Value,
                out var isNew
            );
            if (still && !isNew)
                continue;
            instance.Mesh = look.Mesh;
            instance.Material = material;
            instance.Transform = places[i].Value;
            if (filters.Length > 0)
            {
                instance.Layer = filters[i].Layer;
                instance.CastsShadow = filters[i].CastsShadow;
                instance.ReceivesShadow = filters[i].ReceivesShadow;
            }
            if (poses.Length > 0)
                instance.Bones = poses[i].Bones;
            if (isNew)
                scene.Add(instance);
        }
        foreach (var reader in Readers)
            reader.Read(chunk, this);
    }

    MeshInstance InstanceOf(
        Entity entity,
        Mesh mesh,
        Material material,
        bool still,
        RenderScene scene,
        in Matrix4x4 at,
        out bool isNew
    )
    {
        if (entity.Index >= shown.Length)
            Array.Resize(ref shown, Math.Max(entity.Index + 1, shown.Length * 2));
        ref var place = ref shown[entity.Index];
        place.Frame = frame;
        isNew =
            place.Instance == null
            || place.Version != entity.Version
            || place.Instance.IsStatic != still
            || still
                && (
                    place.Instance.Mesh != mesh || place.Instance.Material != material || place.Instance.Transform != at
                );
        if (!isNew)
            return place.Instance!;
        if (place.Instance != null)
            scene.Remove(place.Instance);
        else
            used.Add(entity.Index);
        place.Version = entity.Version;
        return place.Instance = new MeshInstance(mesh, material) { IsStatic = still };
    }

    protected override void OnStopRunning()
    {
        foreach (var index in used)
        {
            scene?.Remove(shown[index].Instance!);
            shown[index] = default;
        }
        used.Clear();
    }

    static IEnumerable<PropertyReader> FindReaders() =>
        from assembly in AppDomain.CurrentDomain.GetAssemblies()
        where
            assembly == typeof(PresentMeshesSystem).Assembly
            || assembly
                .GetReferencedAssemblies()
                .Any(name => name.Name == typeof(PresentMeshesSystem).Assembly.GetName().Name)
        from type in assembly.GetTypes()
        let attribute = type.GetCustomAttribute<MaterialPropertyAttribute>()
        where attribute != null
        select (PropertyReader)
            Activator.CreateInstance(typeof(PropertyReader<>).MakeGenericType(type), attribute.Property)!;

    /// <summary>Copies one kind of property component into the instances of a chunk.</summary>
    abstract class PropertyReader
    {
        public abstract void Read(ChunkRows chunk, PresentMeshesSystem owner);
    }

    sealed class PropertyReader<T> : PropertyReader
        where T : struct, IComponent
    {
        readonly ShaderProperty property;

        public PropertyReader(string name)
        {
            property = name;
            if (Unsafe.SizeOf<T>() is not (4 or 16))
                throw new InvalidOperationException(
                    $"{typeof(T).Name} must hold one float or four to be a material property."
                );
        }

        public override void Read(ChunkRows chunk, PresentMeshesSystem owner)
        {
            var values = chunk.Span<T>();
            for (var i = 0; i < values.Length; i++)
            {
                // One that was never shown may lie beyond the list.
                if (
                    (uint)chunk.Entities[i].Index >= (uint)owner.shown.Length
                    || owner.shown[chunk.Entities[i].Index] is not { Instance: { } instance } place
                    || place.Frame != owner.frame
                )
                    continue;
                (instance.Properties ??= new PropertyBlock()).Set(
                    property,
                    Unsafe.SizeOf<T>() == 4
                        ? new Vector4(Unsafe.As<T, float>(ref values[i]), 0, 0, 0)
                        : Unsafe.As<T, Vector4>(ref values[i])
                );
            }
        }
    }
}
