using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Physics;
using Engine.Rendering;
using Engine.Transforms;
using Newtonsoft.Json.Linq;

namespace Engine.Scenes.Authored;

/// <summary>What shapes are made with. An object hands it on to those within it.</summary>
public struct ShapeStyle()
{
    /// <summary>Name of the material.</summary>
    public string Look = "default";
    public bool Solid = true;
    public bool Seen = true;

    /// <summary>How far edges are rounded, in metres.</summary>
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

    internal AuthoredObject(AuthoredScene scene, AuthoredObject? parent, in LocalTransform place, string? name)
    {
        this.scene = scene;
        Parent = parent;
        Place = place;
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

    /// <summary>Where it stands in the world.</summary>
    public LocalTransform Place { get; }

    public ShapeStyle Style = new();

    /// <summary>It moves, and takes what lies within it along. To be set by traits of an order below 0.</summary>
    public bool Carries { get; set; }

    /// <summary>Its shapes stay its own body, even within something that moves.</summary>
    public bool HasOwnBody { get; set; }

    /// <summary>The nearest object around it that moves.</summary>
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

    /// <summary>The entity of the object; made when it is first asked for.</summary>
    public Entity Entity => entity.IsNull ? entity = NewEntity(Place) : entity;

    /// <summary>All entities made so far for the object and for those within it.</summary>
    public IReadOnlyList<Entity> Members => members;

    public void Add<T>(in T component)
        where T : IComponent => World.Add(Entity, component);

    public DynamicBuffer<T> AddBuffer<T>()
        where T : IBufferElement => World.AddBuffer<T>(Entity);

    /// <summary>One more entity of the scene, at a place in the world; carried along where the object is.</summary>
    public Entity NewEntity(in LocalTransform place)
    {
        var made = World.Create(new SceneTag(Scene));
        scene.Made.Add(made);
        for (var owner = this; owner != null; owner = owner.Parent)
            owner.members.Add(made);
        var carrier = Carries && !entity.IsNull ? this : Carrier;
        World.Add(made, carrier == null ? place : Within(carrier.Place, place));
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

    /// <summary>A shape at a pose within the object: solid and seen, as the <see cref="Style"/> says.</summary>
    public void AddShape(Collider? collider, Mesh? mesh, in RigidTransform pose)
    {
        if (collider != null && Style.Solid)
        {
            var body = Carrier is { } carrier && !Carries && !HasOwnBody && Style.Surface.IsSolid ? carrier : this;
            var at = Within(body.Place, Place.Apply(new LocalTransform(pose.pos, pose.rot)));
            body.solids.Add(new CompoundChild(collider, new RigidTransform(at.Rotation, at.Position), Entity));
        }
        if (mesh != null && Style.Seen)
            AddPicture(mesh, scene.LookOf(Style.Look, this), pose);
    }

    /// <summary>An unseen box, standing on the object's place, that raises an event while a character is in it.</summary>
    public Entity AddTrigger(Vector3 size)
    {
        var trigger = NewEntity(Place);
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
                : NewEntity(Place.Apply(new LocalTransform(pose.pos, pose.rot)));
        World.Add(seen, new RenderMesh(mesh, material));
        if (!Carries && Carrier == null)
            World.Add<StaticRendering>(seen);
    }

    /// <summary>A mesh that all objects made alike share.</summary>
    public Mesh Shared(object key, Func<Mesh> make) => scene.Shared(key, make);

    /// <summary>An object by name: the nearest of that name, seen from this one.</summary>
    public AuthoredObject Find(string name)
    {
        for (var around = this; around != null; around = around.Parent)
            if (around.named.TryGetValue(name, out var found))
                return found;
        throw new ContentException($"Nothing here is named '{name}'.{Nearest.Hint(name, scene.Root.named.Keys)}");
    }

    /// <summary>Runs once the whole scene is there, for what refers to other objects.</summary>
    public void Afterwards(Action action) => scene.Afterwards(action);

    /// <summary>One object for the whole scene, in which traits gather what belongs together: the points of a route, the
    /// gates of a race. The first call says what becomes of it in the end.</summary>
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

    static LocalTransform Within(in LocalTransform outer, in LocalTransform place) =>
        new(
            outer.InverseTransformPoint(place.Position),
            Quaternion.Inverse(outer.Rotation) * place.Rotation,
            place.Scale / outer.Scale
        );
}
