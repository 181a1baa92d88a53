using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Physics;
using Engine.Rendering;
using Engine.Transforms;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>How the shapes of an object are made. Objects within it inherit the style.</summary>
public struct ShapeStyle()
{
    /// <summary>Name of the material.</summary>
    public string Look = "default";
    public bool Solid = true;
    public bool Seen = true;

    /// <summary>See <see cref="RenderMesh.Thing"/>.</summary>
    public int Thing;

    /// <summary>Radius of the rounded edges, in metres.</summary>
    public float Round = 0.08f;
    public CollisionFilter Filter = CollisionFilter.Default;
    public PhysicsMaterial Surface = PhysicsMaterial.Default;
}

/// <summary>An object of an authored scene while it is being built.</summary>
public sealed class AuthoredObject
{
    readonly AuthoredScene scene;
    readonly Dictionary<string, AuthoredObject> named = [];
    readonly List<CompoundChild> solids = [];
    readonly List<Entity> members = [];
    Entity entity;

    internal AuthoredObject(AuthoredScene scene, AuthoredObject? parent, in LocalTransform transform, string? name)
    {
        this.scene = scene;
        Parent = parent;
        Transform = transform;
        Name = name;
        if (parent != null)
            Style = parent.Style;
        for (var outer = parent; name != null && outer != null; outer = outer.Parent)
            outer.named.TryAdd(name, this);
    }

    public World World => scene.World;

    /// <summary>The entity of the whole scene.</summary>
    public Entity Scene => scene.Entity;
    public AuthoredObject? Parent { get; }
    public string? Name { get; }

    /// <summary>The object's transform in the world.</summary>
    public LocalTransform Transform { get; }

    public ShapeStyle Style = new();

    /// <summary>True if the object moves, and carries everything within it. Only traits with an order below 0 may set
    /// it.</summary>
    public bool Carries { get; set; }

    /// <summary>True if the object's shapes are a body of their own, even within an object that moves.</summary>
    public bool HasOwnBody { get; set; }

    /// <summary>The nearest object above this one that moves.</summary>
    public AuthoredObject? Carrier
    {
        get
        {
            for (var outer = Parent; outer != null; outer = outer.Parent)
                if (outer.Carries)
                    return outer;
            return null;
        }
    }

    /// <summary>The entity of the object. It is created when it is first used.</summary>
    public Entity Entity => entity.IsNull ? entity = NewEntity(Transform) : entity;

    /// <summary>All entities created so far for the object and for those within it.</summary>
    public IReadOnlyList<Entity> Members => members;

    public void Add<T>(in T component)
        where T : IComponent => World.Add(Entity, component);

    public DynamicBuffer<T> AddBuffer<T>()
        where T : IBufferElement => World.AddBuffer<T>(Entity);

    /// <summary>Creates another entity of the scene, with a transform in the world. If the object moves, it carries the
    /// entity.</summary>
    public Entity NewEntity(in LocalTransform transform)
    {
        var made = World.Create(new SceneTag(Scene));
        scene.Made.Add(made);
        for (var owner = this; owner != null; owner = owner.Parent)
            owner.members.Add(made);
        var carrier = Carries && !entity.IsNull ? this : Carrier;
        World.Add(made, carrier == null ? transform : Within(carrier.Transform, transform));
        if (carrier != null)
        {
            World.Add(made, new Parent(carrier.Entity));
            var linked = World.AddBuffer<LinkedEntity>(carrier.Entity);
            if (linked.IsEmpty)
                linked.Add(new LinkedEntity(carrier.Entity));
            linked.Add(new LinkedEntity(made));
        }
        World.Add(made, new LocalToWorld());
        return made;
    }

    /// <summary>Adds a shape, with a pose relative to the object. The <see cref="Style"/> says whether it is solid, and
    /// whether it is visible.</summary>
    public void AddShape(Collider? collider, Mesh? mesh, in RigidTransform pose)
    {
        if (collider != null && Style.Solid)
        {
            var body = Carrier is { } carrier && !Carries && !HasOwnBody && Style.Surface.IsSolid ? carrier : this;
            var shape = Within(body.Transform, Transform.Apply(new LocalTransform(pose.pos, pose.rot)));
            body.solids.Add(new CompoundChild(collider, new RigidTransform(shape.Rotation, shape.Position), Entity));
        }
        if (mesh != null && Style.Seen)
            AddPicture(mesh, scene.LookOf(Style.Look, this), pose);
    }

    /// <summary>Adds an invisible box that stands on the object's position, and raises an event while a character is in
    /// it.</summary>
    public Entity AddTrigger(Vector3 size)
    {
        var trigger = NewEntity(Transform);
        var filter = new CollisionFilter(scene.TriggerCategories, Style.Filter.CollidesWith);
        World.Add(
            trigger,
            new PhysicsCollider(
                Collider.Box(
                    new BoxGeometry(new Vector3(0, size.Y / 2, 0), size),
                    filter,
                    new PhysicsMaterial(CollisionResponse.RaiseTriggerEvents)
                )
            )
        );
        return trigger;
    }

    public void AddPicture(Mesh mesh, Material material, in RigidTransform pose)
    {
        var seen =
            pose.pos == Vector3.Zero && pose.rot.IsIdentity && !World.Has<RenderMesh>(Entity)
                ? Entity
                : NewEntity(Transform.Apply(new LocalTransform(pose.pos, pose.rot)));
        World.Add(seen, new RenderMesh(mesh, material) { Thing = Style.Thing });
        if (!Carries && Carrier == null)
            World.Add<StaticRendering>(seen);
    }

    /// <summary>Returns a mesh that all objects with the same key share.</summary>
    public Mesh Shared(object key, Func<Mesh> make) => scene.Shared(key, make);

    /// <summary>Finds an object by name. Of several, it is the one nearest to this object in the tree.</summary>
    public AuthoredObject Find(string name)
    {
        for (var container = this; container != null; container = container.Parent)
            if (container.named.TryGetValue(name, out var found))
                return found;
        throw new ContentException($"Nothing here is named '{name}'.{Nearest.Hint(name, scene.Root.named.Keys)}");
    }

    /// <summary>Runs the action when the whole scene is built, for traits that refer to other objects.</summary>
    public void Afterwards(Action action) => scene.Afterwards(action);

    /// <summary>Returns an object that the whole scene shares. Traits collect in it what belongs together, such as the
    /// points of a route or the gates of a race. The action of the first call is run when the scene is built.</summary>
    public T Collect<T>(Action<T> whenAllIsThere)
        where T : class, new() => scene.Collect(whenAllIsThere);

    public T Read<T>(JToken value) => scene.Read<T>(value);

    internal void Complete()
    {
        if (solids.Count == 0)
            return;
        if (solids is [{ Pose.pos: var pos, Pose.rot: var rot } only] && pos == Vector3.Zero && rot.IsIdentity)
        {
            Add(new PhysicsCollider(only.Collider));
            if (only.Entity != Entity)
                AddBuffer<ColliderKeyEntityPair>().Add(new ColliderKeyEntityPair(ColliderKey.Empty, only.Entity));
            return;
        }
        var collider = Collider.Compound([.. solids]);
        Add(new PhysicsCollider(collider));
        var pairs = AddBuffer<ColliderKeyEntityPair>();
        for (var i = 0; i < collider.Children.Length; i++)
            pairs.Add(new ColliderKeyEntityPair(ColliderKey.Child(i), collider.Children[i].Entity));
    }

    static LocalTransform Within(in LocalTransform outer, in LocalTransform inner) =>
        new(
            outer.InverseTransformPoint(inner.Position),
            Quaternion.Inverse(outer.Rotation) * inner.Rotation,
            inner.Scale / outer.Scale
        );
}
