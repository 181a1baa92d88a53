using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Physics;

enum SearchMode : byte
{
    Any,
    Closest,
    All,
}

/// <summary>Something that a search found, in the space of the world.</summary>
struct Found
{
    public float Fraction;
    public int Body;
    public Entity Entity;
    public ColliderKey Key;
    public Vector3 Position,
        Normal;
    public PhysicsMaterial Material;

    public static readonly Comparison<Found> Order = (a, b) =>
        a.Fraction != b.Fraction ? a.Fraction.CompareTo(b.Fraction)
        : a.Entity != b.Entity ? a.Entity.CompareTo(b.Entity)
        : a.Key.CompareTo(b.Key);
}

/// <summary>One question to the physics world: a convex shape that moves along a line, or stands and wants to know what
/// is near. The shape is some corners with a radius around them. Reused from question to question.</summary>
sealed class Search
{
    /// <summary>Nearer than that is touching. The trees are asked with a little more room, so that of two things
    /// touched at the same time neither is passed over.</summary>
    const float Touch = 1e-4f,
        TouchOfRay = 1e-5f,
        Room = 3 * Touch;

    /// <summary>What is seen from the space of the collider that is being looked at.</summary>
    struct View
    {
        public Vector3 P0,
            P1,
            Delta;
        public float Radius;
    }

    public readonly List<Found> Hits = [];
    public Found Best;
    public bool HasHit;

    CollisionFilter filter;
    QueryInteraction interaction;
    SearchMode mode;
    bool moves,
        eachTriangle,
        onlyRaising,
        onlyAgainst;
    float limit;

    Vector3[] corners = new Vector3[8],
        cornersHere = new Vector3[8];
    Plane[] faces = new Plane[6];
    int cornerCount,
        faceCount;
    Vector3 delta;
    float radius,
        reach;
    View view;

    int body;
    Entity entity,
        except;
    ColliderKey key;
    Collider part = null!;
    RigidTransform pose;
    float scale;

    /// <summary>Starts a question about a moving shape. Give its corners next.</summary>
    public Search Cast(Vector3 way, float around, in CollisionFilter fits, QueryInteraction with, SearchMode want)
    {
        Start(around, fits, with, want);
        moves = true;
        delta = way;
        limit = 1;
        return this;
    }

    /// <summary>Starts a question about a standing shape: what comes closer than a distance.</summary>
    public Search Near(float around, float distance, in CollisionFilter fits, QueryInteraction with, SearchMode want)
    {
        Start(around, fits, with, want);
        moves = false;
        delta = Vector3.Zero;
        limit = distance;
        reach = distance;
        return this;
    }

    void Start(float around, in CollisionFilter fits, QueryInteraction with, SearchMode want)
    {
        radius = around;
        filter = fits;
        interaction = with;
        mode = want;
        HasHit = false;
        reach = 0;
        cornerCount = 0;
        faceCount = 0;
        except = default;
        eachTriangle = onlyRaising = onlyAgainst = false;
        Hits.Clear();
    }

    /// <summary>All triangles of a mesh count, not only the closest.</summary>
    public Search EachTriangle()
    {
        eachTriangle = true;
        return this;
    }

    public Search Except(Entity other)
    {
        except = other;
        return this;
    }

    /// <summary>Only what raises events counts.</summary>
    public Search OnlyRaising()
    {
        onlyRaising = true;
        return this;
    }

    /// <summary>Surfaces that the shape touches but doesn't move into don't count.</summary>
    public Search OnlyAgainst()
    {
        onlyAgainst = true;
        return this;
    }

    public Search Point(Vector3 point)
    {
        if (cornerCount == corners.Length)
        {
            Array.Resize(ref corners, cornerCount * 2);
            Array.Resize(ref cornersHere, cornerCount * 2);
        }
        corners[cornerCount++] = point;
        return this;
    }

    /// <summary>The corners of a collider without parts; its radius is given at the start.</summary>
    public Search Shape(Collider collider, in RigidTransform at, float size)
    {
        if (collider.hull != null)
            return Solid(collider.hull, at, size);
        foreach (var point in collider.points)
            Point(at.Apply(point * size));
        return this;
    }

    Search Solid(Hull hull, in RigidTransform at, float size)
    {
        foreach (var point in hull.Points)
            Point(at.Apply(point * size));
        if (faces.Length < hull.Faces.Length)
            Array.Resize(ref faces, hull.Faces.Length);
        faceCount = hull.Faces.Length;
        for (var i = 0; i < faceCount; i++)
            faces[i] = Turn(hull.Faces[i], at, size);
        return this;
    }

    public Search Box(in BoxGeometry box)
    {
        cornerCount = 8;
        faceCount = 6;
        Hull.Write(box, corners, faces);
        return this;
    }

    static Plane Turn(in Plane face, in RigidTransform at, float size)
    {
        var normal = Vector3.Transform(face.Normal, at.rot);
        return new Plane(normal, face.D * size - Vector3.Dot(normal, at.pos));
    }

    public Aabb Bounds
    {
        get
        {
            var box = Aabb.Empty;
            for (var i = 0; i < cornerCount; i++)
                box = box.Including(corners[i]);
            return box.Expanded(radius + reach + Room);
        }
    }

    public float Limit => moves ? limit : 1;
    public Vector3 Delta => delta;

    public bool Finish()
    {
        if (mode == SearchMode.All && Hits.Count > 1)
            CollectionsMarshal.AsSpan(Hits).Sort(Found.Order);
        return HasHit;
    }

    /// <summary>Looks at one body.</summary>
    public void Visit(int index, in RigidBody candidate)
    {
        if (mode == SearchMode.Any && HasHit || candidate.Entity == except)
            return;
        var collider = candidate.Collider;
        if (!Wants(collider))
            return;
        body = index;
        entity = candidate.Entity;
        key = ColliderKey.Empty;
        scale = candidate.Scale;
        if (collider.Type != ColliderType.Compound)
        {
            Look(collider, candidate.WorldFromBody);
            return;
        }
        var children = new PartVisitor(this, collider, candidate.WorldFromBody);
        var back = Quaternion.Conjugate(candidate.WorldFromBody.rot);
        var box = Aabb.Empty;
        for (var i = 0; i < cornerCount; i++)
            box = box.Including(Vector3.Transform(corners[i] - candidate.WorldFromBody.pos, back) / scale);
        collider.tree!.Walk(
            new SweptBox(box.Expanded((radius + reach + Room) / scale), Vector3.Transform(delta, back) / scale),
            ref children
        );
    }

    bool Wants(Collider collider) =>
        CollisionFilter.Fits(filter, collider.Filter)
        && (
            collider.Type == ColliderType.Compound
            || collider.Material.CollisionResponse != CollisionResponse.None
                && !(interaction == QueryInteraction.IgnoreTriggers && collider.Material.IsTrigger)
                && !(onlyRaising && collider.Material.CollisionResponse == CollisionResponse.Collide)
        );

    readonly struct PartVisitor(Search search, Collider compound, RigidTransform pose) : IBoundsVisitor
    {
        public float Limit => search.Limit;

        public void Visit(int item)
        {
            var index = compound.tree!.Order[item];
            ref readonly var child = ref compound.Children[index];
            if (!search.Wants(child.Collider))
                return;
            search.key = ColliderKey.Child(index);
            search.Look(child.Collider, pose.Apply(child.Pose with { pos = child.Pose.pos * search.scale }));
        }
    }

    /// <summary>Brings the question into the space of a collider and asks there.</summary>
    void Look(Collider collider, in RigidTransform at)
    {
        part = collider;
        pose = at;
        var back = Quaternion.Conjugate(at.rot);
        var unit = 1 / scale;
        for (var i = 0; i < cornerCount; i++)
            cornersHere[i] = Vector3.Transform(corners[i] - at.pos, back) * unit;
        view.P0 = cornersHere[0];
        view.P1 = cornersHere[cornerCount == 2 ? 1 : 0];
        view.Delta = Vector3.Transform(delta, back) * unit;
        view.Radius = radius * unit;

        switch (collider.Type)
        {
            case ColliderType.Mesh:
                var box = Aabb.Empty;
                for (var i = 0; i < cornerCount; i++)
                    box = box.Including(cornersHere[i]);
                var triangles = new TriangleVisitor(this, collider.mesh!.Triangles, key);
                var before = Hits.Count;
                collider.mesh.Tree.Walk(
                    new SweptBox(box.Expanded((radius + reach + Room) * unit), view.Delta),
                    ref triangles
                );
                if (mode == SearchMode.All && !eachTriangle)
                    KeepClosest(before);
                break;
            case ColliderType.Convex when IsRay:
                Ray(collider.hull!);
                break;
            case ColliderType.Convex:
                var from = 0f;
                if (cornerCount <= 2 && !Reaches(collider.hull!, out from))
                    break;
                Ask(new SolidTarget(collider.hull!), from);
                break;
            default:
                Ask(new RoundTarget(collider));
                break;
        }
    }

    bool IsRay => moves && cornerCount == 1 && radius == 0;

    void KeepClosest(int from)
    {
        if (Hits.Count <= from + 1)
            return;
        var best = from;
        for (var i = from + 1; i < Hits.Count; i++)
            if (Hits[i].Fraction < Hits[best].Fraction)
                best = i;
        Hits[from] = Hits[best];
        Hits.RemoveRange(from + 1, Hits.Count - from - 1);
    }

    /// <summary>Whether the moving capsule comes behind all faces of the hull at once, and when at the earliest. Before
    /// that it can't touch.</summary>
    bool Reaches(Hull hull, out float enter)
    {
        var keep = view.Radius + reach / scale;
        var leave = Limit;
        enter = 0;
        foreach (ref readonly var face in hull.Faces.AsSpan())
        {
            var height = MathF.Min(Plane.DotCoordinate(face, view.P0), Plane.DotCoordinate(face, view.P1)) - keep;
            var slope = Vector3.Dot(face.Normal, view.Delta);
            if (height > 0)
            {
                if (height + slope * leave > 0)
                    return false;
                enter = MathF.Max(enter, -height / slope);
            }
            else if (height + slope * leave > 0)
                leave = -height / slope;
            if (enter > leave)
                return false;
        }
        return true;
    }

    void Ray(Hull hull)
    {
        var enter = 0f;
        var leave = Limit;
        var front = -1;
        for (var i = 0; i < hull.Faces.Length; i++)
        {
            ref readonly var face = ref hull.Faces[i];
            var height = Plane.DotCoordinate(face, view.P0);
            var slope = Vector3.Dot(face.Normal, view.Delta);
            if (slope == 0)
            {
                if (height > 0)
                    return;
                continue;
            }
            var at = -height / slope;
            if (slope > 0)
                leave = MathF.Min(leave, at);
            else if (at > enter)
            {
                enter = at;
                front = i;
            }
            if (enter > leave)
                return;
        }
        Add(enter, view.P0 + view.Delta * enter, front >= 0 ? hull.Faces[front].Normal : -Direction(view.Delta), key);
    }

    static Vector3 Direction(Vector3 delta) => delta == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(delta);

    readonly struct TriangleVisitor(Search search, Triangle[] triangles, ColliderKey whole) : IBoundsVisitor
    {
        public float Limit => search.Limit;

        public void Visit(int item)
        {
            if (search.mode == SearchMode.Any && search.HasHit)
                return;
            ref readonly var triangle = ref triangles[item];
            ref readonly var view = ref search.view;
            if (search.IsRay)
            {
                if (!triangle.Ray(view.P0, view.Delta, out var fraction))
                    return;
                search.Add(
                    fraction,
                    view.P0 + view.Delta * fraction,
                    Vector3.Dot(triangle.Normal, view.Delta) <= 0 ? triangle.Normal : -triangle.Normal,
                    whole.WithTriangle(triangle.Key)
                );
                return;
            }
            search.key = whole.WithTriangle(triangle.Key);
            if (search.cornerCount > 2)
                search.Ask(new CornerTarget(triangle));
            else if (!triangle.IsPassedBy(view.P0, view.P1, view.Delta, view.Radius + search.reach / search.scale))
                search.Ask(new TriangleTarget(triangles, item));
            search.key = whole;
        }
    }

    /// <summary>Something convex that the shape can come near to.</summary>
    interface ITarget
    {
        /// <summary>Distance from the shape's corners, moved by an offset, to the target's; below 0 when they
        /// overlap.</summary>
        float Gap(Search search, Vector3 offset, out Vector3 point, out Vector3 normal, out Vector3 surface);
        float Radius { get; }
    }

    readonly struct TriangleTarget(Triangle[] triangles, int index) : ITarget
    {
        public float Radius => 0;

        public float Gap(Search search, Vector3 offset, out Vector3 point, out Vector3 normal, out Vector3 surface) =>
            triangles[index].Gap(search.view.P0 + offset, search.view.P1 + offset, out point, out normal, out surface);
    }

    readonly struct CornerTarget(Triangle triangle) : ITarget
    {
        public float Radius => 0;

        public float Gap(Search search, Vector3 offset, out Vector3 point, out Vector3 normal, out Vector3 surface)
        {
            ReadOnlySpan<Vector3> corners = [triangle.A, triangle.B, triangle.C];
            var level = -Vector3.Dot(triangle.Normal, triangle.A);
            ReadOnlySpan<Plane> faces = [new(triangle.Normal, level), new(-triangle.Normal, -level)];
            return search.Between(offset, corners, faces, out point, out normal, out surface);
        }
    }

    readonly struct SolidTarget(Hull hull) : ITarget
    {
        public float Radius => 0;

        public float Gap(Search search, Vector3 offset, out Vector3 point, out Vector3 normal, out Vector3 surface)
        {
            if (
                search.cornerCount > 2
                || !IsOverFace(search.view.P0 + offset, search.view.P1 + offset, out var height, out point, out normal)
            )
                return search.Between(offset, hull.Points, hull.Faces, out point, out normal, out surface);
            surface = normal;
            return height;
        }

        /// <summary>Mostly a capsule stands over one of the faces; then that face alone tells the distance.</summary>
        bool IsOverFace(Vector3 p0, Vector3 p1, out float height, out Vector3 point, out Vector3 normal)
        {
            const float edge = 1e-5f;
            height = 0;
            point = default;
            normal = default;
            foreach (ref readonly var face in hull.Faces.AsSpan())
            {
                var h0 = Plane.DotCoordinate(face, p0);
                var h1 = Plane.DotCoordinate(face, p1);
                var lower = MathF.Min(h0, h1);
                if (lower <= height)
                    continue;
                height = lower;
                normal = face.Normal;
                point = (h0 <= h1 ? p0 : p1) - face.Normal * lower;
            }
            if (height <= 0)
                return false;
            foreach (ref readonly var face in hull.Faces.AsSpan())
                if (Plane.DotCoordinate(face, point) > edge)
                    return false;
            return true;
        }
    }

    readonly struct RoundTarget(Collider collider) : ITarget
    {
        public float Radius => collider.radius;

        public float Gap(Search search, Vector3 offset, out Vector3 point, out Vector3 normal, out Vector3 surface)
        {
            if (search.cornerCount > 2)
            {
                var gap = search.Between(offset, collider.points, default, out point, out normal, out surface);
                point += normal * collider.radius;
                return gap;
            }
            Segments.Closest(
                search.view.P0 + offset,
                search.view.P1 + offset,
                collider.points[0],
                collider.points[^1],
                out var from,
                out var to
            );
            var distance = Vector3.Distance(from, to);
            normal = surface = distance > 1e-6f ? (from - to) / distance : Vector3.UnitY;
            point = to + normal * collider.radius;
            return distance;
        }
    }

    /// <summary>The gap between the shape and some other corners.</summary>
    float Between(
        Vector3 offset,
        ReadOnlySpan<Vector3> corners,
        ReadOnlySpan<Plane> planes,
        out Vector3 point,
        out Vector3 normal,
        out Vector3 surface
    )
    {
        var own = cornersHere.AsSpan(0, cornerCount);
        var distance = Gjk.Distance(own, offset, corners, out var from, out point);
        if (distance > 1e-5f)
        {
            normal = surface = (from - point) / distance;
            return distance;
        }

        // They overlap: the way out is the face that is left soonest.
        var best = float.NegativeInfinity;
        normal = Vector3.UnitY;
        foreach (ref readonly var plane in planes)
        {
            var height = float.PositiveInfinity;
            var deepest = Vector3.Zero;
            foreach (var corner in own)
            {
                var at = Plane.DotCoordinate(plane, corner + offset);
                if (at < height)
                {
                    height = at;
                    deepest = corner + offset;
                }
            }
            if (height > best)
            {
                best = height;
                normal = plane.Normal;
                point = deepest - plane.Normal * height;
            }
        }
        for (var i = 0; i < faceCount; i++)
        {
            var plane = Turn(faces[i], pose.Inverse(), 1);
            plane = new Plane(plane.Normal, plane.D / scale);
            var height = float.PositiveInfinity;
            var deepest = Vector3.Zero;
            foreach (var corner in corners)
            {
                var at = Plane.DotCoordinate(plane, corner - offset);
                if (at < height)
                {
                    height = at;
                    deepest = corner;
                }
            }
            if (height > best)
            {
                best = height;
                normal = -plane.Normal;
                point = deepest;
            }
        }
        surface = normal;
        return best > float.NegativeInfinity ? MathF.Min(best, 0) : 0;
    }

    void Ask<T>(T target, float from = 0)
        where T : struct, ITarget
    {
        var keep = view.Radius + target.Radius;
        Vector3 point,
            surface;
        if (!moves)
        {
            var distance = (target.Gap(this, Vector3.Zero, out point, out _, out surface) - keep) * scale;
            if (distance <= limit)
                Add(distance, point, surface, key);
            return;
        }

        // The gap is a convex function of the way, so each step along its slope stops short of the touch.
        var (at, touch) = (from, radius == 0 ? TouchOfRay : Touch);
        for (var step = 0; ; step++)
        {
            var gap = target.Gap(this, view.Delta * at, out point, out var normal, out surface) - keep;
            if (gap <= touch || step == 32)
                break;
            var speed = -Vector3.Dot(view.Delta, normal);
            if (speed * (limit - at) < gap - touch)
                return;
            at += (gap - touch * 0.5f) / speed;
            if (at > limit)
                return;
        }
        if (!onlyAgainst || Vector3.Dot(view.Delta, surface) < -1e-5f * view.Delta.Length())
            Add(at, point, surface, key);
    }

    void Add(float fraction, Vector3 point, Vector3 normal, ColliderKey touched)
    {
        if (mode != SearchMode.All && HasHit)
        {
            if (fraction > Best.Fraction)
                return;
            if (
                fraction == Best.Fraction
                && (
                    entity.CompareTo(Best.Entity) is var order && order > 0
                    || order == 0 && touched.CompareTo(Best.Key) >= 0
                )
            )
                return;
        }
        HasHit = true;
        var found = new Found
        {
            Fraction = fraction,
            Body = body,
            Entity = entity,
            Key = touched,
            Material = part.Material,
            Position = pose.Apply(point * scale),
            Normal = Vector3.Transform(normal, pose.rot),
        };
        if (mode == SearchMode.All)
            Hits.Add(found);
        else
        {
            Best = found;
            limit = fraction;
        }
    }
}
