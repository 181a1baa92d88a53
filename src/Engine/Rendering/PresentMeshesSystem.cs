/*
 * Mirrors entities with a mesh and a transform as instances in the scene, in two passes per
 * update. Show goes through the chunks, finds or makes an instance for each entity, stamps its
 * entry with the frame number and copies the components. Then OnUpdate removes the instances whose
 * stamp is old, so whatever Show skips disappears. Entries are found by entity index, and a list
 * holds the indexes in use; both must change together. Material properties are copied by readers
 * that reflection finds once.
 */
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Rendering;

/// <summary>Shows the visible entities of a world in its <see cref="RenderScene"/>. Each has an instance there, which
/// is added when the entity appears, and removed when it is gone, disabled or hidden.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class PresentMeshesSystem : SystemBase
{
    /// <summary>The instance of an entity; <see cref="shown"/> has one for each entity index.</summary>
    struct Shown
    {
        public MeshInstance? Instance;
        /// <summary>
        /// Version of the entity that the instance was made for. It tells a new entity from an
        /// earlier one with the same index.
        /// </summary>
        public int Version;
        public long Frame;
    }

    /// <summary>
    /// Found once, when the class is initialized, so component types of assemblies that load later
    /// are not read.
    /// </summary>
    static readonly PropertyReader[] Readers = [.. FindReaders()];

    /// <summary>Entity indexes that have an instance now.</summary>
    readonly List<int> shownIndexes = [];
    Shown[] shown = new Shown[256];
    Query visible = null!;
    RenderScene? scene;
    long frame;

    protected override void OnCreate()
    {
        Require<RenderSceneLink>();
        visible = Query().All<RenderMesh, LocalToWorld>().None<DisableRendering>();
    }

    protected override void OnUpdate()
    {
        var wanted = World.Singleton<RenderSceneLink>().Scene;
        if (wanted != scene)
            OnStopRunning();
        scene = wanted;
        frame++;
        foreach (var chunk in visible.Chunks)
            Show(chunk, wanted);
        // Runs backwards, because the last index fills the gap of a removed one, and that index
        // has been checked already.
        for (var i = shownIndexes.Count - 1; i >= 0; i--)
        {
            ref var entry = ref shown[shownIndexes[i]];
            if (entry.Frame == frame)
                continue;
            wanted.Remove(entry.Instance!);
            entry.Instance = null;
            shownIndexes[i] = shownIndexes[^1];
            shownIndexes.RemoveAt(shownIndexes.Count - 1);
        }
    }

    void Show(ChunkRows chunk, RenderScene scene)
    {
        var meshes = chunk.Span<RenderMesh>();
        var transforms = chunk.Span<LocalToWorld>();
        var filters = chunk.Span<RenderFilterSettings>();
        var poses = chunk.Span<SkinPose>();
        var worn = chunk.Span<WornBy>();
        var isStatic = chunk.Has<StaticRendering>();
        for (var i = 0; i < meshes.Length; i++)
        {
            ref var source = ref meshes[i];
            // An id of 0, or one for which the scene has no material, leaves the entity's own
            // material.
            var material =
                source.MaterialId != 0 ? scene.Materials.Get(source.MaterialId) ?? source.Material : source.Material;
            if (source.Mesh == null || material == null || !chunk.Passes(i))
                continue;

            // Transforms of a new level are computed a frame later. Static meshes are merged where they are, so they
            // wait for that.
            if (isStatic && transforms[i].Value == default)
                continue;
            var instance = InstanceOf(
                chunk.Entities[i],
                source.Mesh,
                material,
                isStatic,
                scene,
                transforms[i].Value,
                out var isNew
            );
            // The scene may have merged a static instance, so it is left alone. InstanceOf has
            // replaced it if its mesh, material or transform changed; a change of layer or shadows
            // alone is not passed on.
            if (isStatic && !isNew)
                continue;
            instance.Mesh = source.Mesh;
            instance.Material = material;
            instance.Thing = source.Thing;
            instance.Transform = transforms[i].Value;
            if (filters.Length > 0)
            {
                instance.Layer = filters[i].Layer;
                instance.CastsShadow = filters[i].CastsShadow;
                instance.ReceivesShadow = filters[i].ReceivesShadow;
            }
            if (poses.Length > 0)
                instance.Bones = poses[i].Bones;
            if (worn.Length > 0)
                instance.Wearer = World.TryGet(worn[i].Wearer, out LocalToWorld wearer) ? wearer.Value : null;
            // Comes after the copying, so that the scene gets the instance with its transform and
            // layer set.
            if (isNew)
                scene.Add(instance);
        }
        // Needs the loop above to be done, since readers take only entries stamped with this
        // frame.
        foreach (var reader in Readers)
            reader.Read(chunk, this);
    }

    MeshInstance InstanceOf(
        Entity entity,
        Mesh mesh,
        Material material,
        bool isStatic,
        RenderScene scene,
        in Matrix4x4 transform,
        out bool isNew
    )
    {
        // Must come before the reference is taken, which would otherwise point into the old array.
        // From 256 entries, index 256 leads to 512, and index 2000 to 2001.
        if (entity.Index >= shown.Length)
            Array.Resize(ref shown, Math.Max(entity.Index + 1, shown.Length * 2));
        ref var entry = ref shown[entity.Index];
        entry.Frame = frame;
        // A movable object keeps its instance when its mesh or material changes, since Show
        // overwrites them. A static one is replaced, so that the scene receives it anew.
        isNew =
            entry.Instance == null
            || entry.Version != entity.Version
            || entry.Instance.IsStatic != isStatic
            || isStatic
                && (
                    entry.Instance.Mesh != mesh
                    || entry.Instance.Material != material
                    || entry.Instance.Transform != transform
                );
        if (!isNew)
            return entry.Instance!;
        // An entry with an instance has its index in the list already; a second one would make
        // OnUpdate visit the entry twice.
        if (entry.Instance != null)
            scene.Remove(entry.Instance);
        else
            shownIndexes.Add(entity.Index);
        entry.Version = entity.Version;
        return entry.Instance = new MeshInstance(mesh, material) { IsStatic = isStatic };
    }

    /// <summary>
    /// OnUpdate also calls this when the scene changes, while the field still names the old one.
    /// </summary>
    protected override void OnStopRunning()
    {
        foreach (var index in shownIndexes)
        {
            scene?.Remove(shown[index].Instance!);
            shown[index] = default;
        }
        shownIndexes.Clear();
    }

    /// <summary>
    /// Searches only this assembly and those that reference it. A type with the attribute must be a
    /// struct and an IComponent, or MakeGenericType throws.
    /// </summary>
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

    /// <summary>Copies the values of a component type with <see cref="MaterialPropertyAttribute"/> to the
    /// instances.</summary>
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
            // Read reinterprets the bytes of the component, so its size must fit: two floats, 8
            // bytes, are refused. The types of its fields are not checked.
            if (Unsafe.SizeOf<T>() is not (4 or 16))
                throw new InvalidOperationException(
                    $"{typeof(T).Name} must hold one float or four to be a material property."
                );
        }

        public override void Read(ChunkRows chunk, PresentMeshesSystem owner)
        {
            // Empty if the chunk lacks the component. The check of the frame below leaves out
            // entities that Show skipped, whose old instance stays in its entry until OnUpdate
            // removes it.
            var values = chunk.Span<T>();
            for (var i = 0; i < values.Length; i++)
            {
                // Entities that were never shown may have an index beyond the array.
                if (
                    (uint)chunk.Entities[i].Index >= (uint)owner.shown.Length
                    || owner.shown[chunk.Entities[i].Index] is not { Instance: { } instance } entry
                    || entry.Frame != owner.frame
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
