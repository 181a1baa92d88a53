/*
 * Finds which bodies a convex shape hits while it moves, or which lie within a distance of it. A
 * caller starts with Cast or Near, adds corners and options, passes candidate bodies to Visit, and
 * calls Finish before reading Best or Hits. SearchCollider brings the shape into the space of each
 * collider part. Rays are intersected directly with hulls and triangles, while other pairs go
 * through SearchTarget, which asks an ITarget for gaps. Add converts each hit to world space and
 * may lower the limit for what follows. The current body and part are kept in fields, so one
 * object can't run two searches at once.
 */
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

/// <summary>Something that a search found, in world space.</summary>
struct Found
{
    /// <summary>
    /// For a cast, the part of the movement done at the hit, from 0 to 1. For Near, the distance in
    /// world units, which is negative when the shapes overlap.
    /// </summary>
    public float Fraction;
    public int Body;
    public Entity Entity;
    public ColliderKey Key;
    public Vector3 Position,
        Normal;
    public PhysicsMaterial Material;

    /// <summary>
    /// Entity and key break ties, so that hits with equal fractions are sorted the same way
    /// whatever the order of the visits was.
    /// </summary>
    public static readonly Comparison<Found> Order = (a, b) =>
        a.Fraction != b.Fraction ? a.Fraction.CompareTo(b.Fraction)
        : a.Entity != b.Entity ? a.Entity.CompareTo(b.Entity)
        : a.Key.CompareTo(b.Key);
}

/// <summary>A search in the physics world. It uses a convex shape, which either moves along a line, or stands still and
/// finds what is near. The shape consists of corners with a radius around them. The object is reused for each
/// search.</summary>
sealed class Search
{
    /// <summary>Shapes that are closer than this, in metres, touch. The trees are searched with a little more room.
    /// Otherwise one of two things that are touched at the same time could be missed.</summary>
    const float Touch = 1e-4f,
        TouchOfRay = 1e-5f,
        Room = 3 * Touch;

    /// <summary>The shape and its movement in the space of the collider that is being searched.</summary>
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
    /// <summary>
    /// Highest Fraction that still counts: at first 1 for a cast, or the distance for Near. Add
    /// lowers it to the best hit, except in All mode.
    /// </summary>
    float limit;

    Vector3[] corners = new Vector3[8],
        localCorners = new Vector3[8];
    /// <summary>
    /// Planes of the shape's own faces in world space. Between uses them when the shapes overlap; a
    /// shape without them can only be pushed out through the target's faces.
    /// </summary>
    Plane[] faces = new Plane[6];
    int cornerCount,
        faceCount;
    Vector3 delta;
    /// <summary>
    /// Both are in world units. Reach is the distance of a Near search and 0 for a cast. It widens
    /// the boxes and early tests, and unlike the limit it doesn't shrink with hits.
    /// </summary>
    float radius,
        reach;
    View view;

    int body;
    Entity entity,
        except;
    ColliderKey key;
    Collider part = null!;
    /// <summary>
    /// Leads from the space of the current collider to the world. The scale is held apart, and
    /// points must be multiplied by it before this is applied.
    /// </summary>
    RigidTransform pose;
    float scale;

    /// <summary>Begins a search with a moving shape. Add its corners next.</summary>
    public Search Cast(
        Vector3 movement,
        float shapeRadius,
        in CollisionFilter collisionFilter,
        QueryInteraction queryInteraction,
        SearchMode searchMode
    )
    {
        Start(shapeRadius, collisionFilter, queryInteraction, searchMode);
        moves = true;
        delta = movement;
        limit = 1;
        return this;
    }

    /// <summary>Begins a search with a shape that stands still. It finds what is closer than a distance. Add the
    /// corners next.</summary>
    public Search Near(
        float shapeRadius,
        float distance,
        in CollisionFilter collisionFilter,
        QueryInteraction queryInteraction,
        SearchMode searchMode
    )
    {
        Start(shapeRadius, collisionFilter, queryInteraction, searchMode);
        moves = false;
        delta = Vector3.Zero;
        limit = distance;
        reach = distance;
        return this;
    }

    /// <summary>
    /// Drops the corners and options of the previous search, so options must be set after Cast or
    /// Near. Best keeps its old value and only means something while HasHit is true.
    /// </summary>
    void Start(
        float shapeRadius,
        in CollisionFilter collisionFilter,
        QueryInteraction queryInteraction,
        SearchMode searchMode
    )
    {
        radius = shapeRadius;
        filter = collisionFilter;
        interaction = queryInteraction;
        mode = searchMode;
        HasHit = false;
        reach = 0;
        cornerCount = 0;
        faceCount = 0;
        except = default;
        eachTriangle = onlyRaising = onlyAgainst = false;
        Hits.Clear();
    }

    /// <summary>Finds all triangles of a mesh, and not only the closest one.</summary>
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

    /// <summary>Only finds colliders that raise events.</summary>
    public Search OnlyRaising()
    {
        onlyRaising = true;
        return this;
    }

    /// <summary>Ignores surfaces that the shape touches but doesn't move into.</summary>
    public Search OnlyAgainst()
    {
        onlyAgainst = true;
        return this;
    }

    public Search Point(Vector3 point)
    {
        // Both arrays grow together because SearchCollider writes localCorners at the same
        // indexes.
        if (cornerCount == corners.Length)
        {
            Array.Resize(ref corners, cornerCount * 2);
            Array.Resize(ref localCorners, cornerCount * 2);
        }
        corners[cornerCount++] = point;
        return this;
    }

    /// <summary>Adds the corners of a collider without parts. Its radius was given at the start.</summary>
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
        // Corners are appended, but the faces of an earlier solid are replaced.
        faceCount = hull.Faces.Length;
        for (var i = 0; i < faceCount; i++)
            faces[i] = Turn(hull.Faces[i], at, size);
        return this;
    }

    public Search Box(in BoxGeometry box)
    {
        // Replaces the corners from index 0 instead of appending. The arrays start with 8 and 6
        // places and never shrink, so there is room.
        cornerCount = 8;
        faceCount = 6;
        Hull.Write(box, corners, faces);
        return this;
    }

    static Plane Turn(in Plane face, in RigidTransform pose, float size)
    {
        var normal = Vector3.Transform(face.Normal, pose.rot);
        // A plane holds the points where normal · x + D = 0. A face at x = 1 has D = -1; with size
        // 2 and a position of x = 3, D becomes -2 - 3 = -5, which is x = 5.
        return new Plane(normal, face.D * size - Vector3.Dot(normal, pose.pos));
    }

    public Aabb Bounds
    {
        get
        {
            var box = Aabb.Empty;
            for (var i = 0; i < cornerCount; i++)
                box = box.Including(corners[i]);
            // Covers the shape only where it starts. The movement isn't included and has to be
            // taken from Delta.
            return box.Expanded(radius + reach + Room);
        }
    }

    /// <summary>
    /// Part of the movement still worth searching, which falls as a cast finds closer hits. Near
    /// returns 1, because its limit is a distance and its boxes already contain reach.
    /// </summary>
    public float Limit => moves ? limit : 1;
    public Vector3 Delta => delta;

    public bool Finish()
    {
        if (mode == SearchMode.All && Hits.Count > 1)
            CollectionsMarshal.AsSpan(Hits).Sort(Found.Order);
        return HasHit;
    }

    /// <summary>Searches a body.</summary>
    public void Visit(int index, in RigidBody candidate)
    {
        if (mode == SearchMode.Any && HasHit || candidate.Entity == except)
            return;
        var collider = candidate.Collider;
        if (!Accepts(collider))
            return;
        body = index;
        entity = candidate.Entity;
        key = ColliderKey.Empty;
        scale = candidate.Scale;
        if (collider.Type != ColliderType.Compound)
        {
            SearchCollider(collider, candidate.WorldFromBody);
            return;
        }
        var children = new PartVisitor(this, collider, candidate.WorldFromBody);
        var back = Quaternion.Conjugate(candidate.WorldFromBody.rot);
        var box = Aabb.Empty;
        // Position, rotation and scale of the body are undone in this order, since the tree is in
        // the compound's unscaled space. Lengths are divided too: at scale 2, a radius of 1
        // becomes 0.5.
        for (var i = 0; i < cornerCount; i++)
            box = box.Including(Vector3.Transform(corners[i] - candidate.WorldFromBody.pos, back) / scale);
        collider.tree!.Walk(
            new SweptBox(box.Expanded((radius + reach + Room) / scale), Vector3.Transform(delta, back) / scale),
            ref children
        );
    }

    /// <summary>
    /// A compound passes on its filter alone, because each child is tested with its own material
    /// when the walk reaches it.
    /// </summary>
    bool Accepts(Collider collider) =>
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
            // The tree numbers its items in its own order, while the key and the Children array
            // need the child's index.
            var index = compound.tree!.Order[item];
            ref readonly var child = ref compound.Children[index];
            if (!search.Accepts(child.Collider))
                return;
            search.key = ColliderKey.Child(index);
            // The child's position is scaled here because the combined pose can't hold a scale: a
            // child at x = 1 in a body of scale 2 lies 2 from the body's origin.
            search.SearchCollider(child.Collider, pose.Apply(child.Pose with { pos = child.Pose.pos * search.scale }));
        }
    }

    /// <summary>Converts the shape to the space of a collider, and searches that.</summary>
    void SearchCollider(Collider collider, in RigidTransform at)
    {
        part = collider;
        pose = at;
        var back = Quaternion.Conjugate(at.rot);
        var unit = 1 / scale;
        for (var i = 0; i < cornerCount; i++)
            localCorners[i] = Vector3.Transform(corners[i] - at.pos, back) * unit;
        view.P0 = localCorners[0];
        // P1 differs from P0 only for a shape of two corners. A single point becomes a segment of
        // length zero, and shapes with more corners are measured through localCorners.
        view.P1 = localCorners[cornerCount == 2 ? 1 : 0];
        view.Delta = Vector3.Transform(delta, back) * unit;
        view.Radius = radius * unit;

        switch (collider.Type)
        {
            case ColliderType.Mesh:
                var box = Aabb.Empty;
                for (var i = 0; i < cornerCount; i++)
                    box = box.Including(localCorners[i]);
                var triangles = new TriangleVisitor(this, collider.mesh!.Triangles, key);
                var before = Hits.Count;
                collider.mesh.Tree.Walk(
                    new SweptBox(box.Expanded((radius + reach + Room) * unit), view.Delta),
                    ref triangles
                );
                // Only hits from this mesh, which start at index before, are reduced to one. Those
                // of earlier bodies stay.
                if (mode == SearchMode.All && !eachTriangle)
                    KeepClosest(before);
                break;
            case ColliderType.Convex when IsRay:
                Ray(collider.hull!);
                break;
            case ColliderType.Convex:
                var from = 0f;
                // The faces can rule out a point or capsule early. Otherwise from is the earliest
                // fraction at which it could touch, and the stepping starts there.
                if (cornerCount <= 2 && !Reaches(collider.hull!, out from))
                    break;
                SearchTarget(new SolidTarget(collider.hull!), from);
                break;
            default:
                SearchTarget(new RoundTarget(collider));
                break;
        }
    }

    bool IsRay => moves && cornerCount == 1 && radius == 0;

    /// <summary>
    /// For from = 2 and fractions 0.4, 0.2 and 0.3 at indexes 2 to 4, the hit at 3 is copied to 2,
    /// and 3 and 4 are removed. On a tie the earlier hit stays.
    /// </summary>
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

    /// <summary>Tells whether the moving capsule is behind all faces of the hull at the same time, and from when on.
    /// Before that, it can't touch the hull.</summary>
    bool Reaches(Hull hull, out float enter)
    {
        var keep = view.Radius + reach / scale;
        // Each face narrows the span from enter to leave. Height 2 with slope -4 raises enter to
        // 0.5; height -1 with slope 4 lowers leave to 0.25, and an empty span means no touch.
        var leave = Limit;
        enter = 0;
        foreach (ref readonly var face in hull.Faces.AsSpan())
        {
            var height = MathF.Min(Plane.DotCoordinate(face, view.P0), Plane.DotCoordinate(face, view.P1)) - keep;
            var slope = Vector3.Dot(face.Normal, view.Delta);
            if (height > 0)
            {
                // Once this test is passed, a positive height implies a negative slope, so the
                // division below can't be by zero.
                if (height + slope * leave > 0)
                    return false;
                enter = MathF.Max(enter, -height / slope);
            }
            else if (height + slope * leave > 0)
                leave = -height / slope;
            if (enter > leave)
                return false;
        }
        // This doesn't prove a touch: near an edge, a capsule can be within reach of all planes
        // and still miss the hull.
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
            // Height 3 with slope -6 crosses the plane at 0.5. Faces that the ray enters raise
            // enter, and faces that it leaves lower leave.
            var crossing = -height / slope;
            if (slope > 0)
                leave = MathF.Min(leave, crossing);
            else if (crossing > enter)
            {
                enter = crossing;
                front = i;
            }
            if (enter > leave)
                return;
        }
        // Front is still -1 when the ray starts inside the hull. Then the hit is at fraction 0 and
        // its normal points back along the ray.
        Add(enter, view.P0 + view.Delta * enter, front >= 0 ? hull.Faces[front].Normal : -Direction(view.Delta), key);
    }

    /// <summary>
    /// Normalizing a zero vector would give NaN, so a ray that doesn't move gets a fixed direction.
    /// </summary>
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
                // Triangles are hit from both sides, so the normal is flipped where needed to
                // point against the ray.
                search.Add(
                    fraction,
                    view.P0 + view.Delta * fraction,
                    Vector3.Dot(triangle.Normal, view.Delta) <= 0 ? triangle.Normal : -triangle.Normal,
                    whole.WithTriangle(triangle.Key)
                );
                return;
            }
            search.key = whole.WithTriangle(triangle.Key);
            // The segment tests only know P0 and P1, so shapes with more corners are compared as
            // sets of corners.
            if (search.cornerCount > 2)
                search.SearchTarget(new CornerTarget(triangle));
            else if (!triangle.IsPassedBy(view.P0, view.P1, view.Delta, view.Radius + search.reach / search.scale))
                search.SearchTarget(new TriangleTarget(triangles, item));
            search.key = whole;
        }
    }

    /// <summary>A convex target that the shape can touch.</summary>
    interface ITarget
    {
        /// <summary>Distance between the shape's corners, moved by an offset, and the target's corners; negative when
        /// they overlap.</summary>
        float Gap(Search search, Vector3 offset, out Vector3 point, out Vector3 normal, out Vector3 surface);
        /// <summary>
        /// Rounding around the target's corners, in collider space. Gap leaves it out, and
        /// SearchTarget subtracts it together with the shape's own radius.
        /// </summary>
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
            // Two planes back to back give the flat triangle an inside, so an overlapping shape
            // can be pushed out on either side.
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

        /// <summary>Most capsules are directly above one of the faces. Then only that face is needed to compute the
        /// distance.</summary>
        bool IsOverFace(Vector3 p0, Vector3 p1, out float height, out Vector3 point, out Vector3 normal)
        {
            const float edge = 1e-5f;
            height = 0;
            point = default;
            normal = default;
            // Looks for the face that the whole segment is farthest above. Height starts at 0, so
            // faces that the segment crosses or lies behind don't count.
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
            // If the foot of the perpendicular lies outside another face, an edge or corner is
            // nearer, and Between has to find the distance.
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
                // Moves the point from the core of the collider to its surface. The gap stays
                // without the radius, which SearchTarget subtracts.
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
            // When the segments meet there is no direction between them, and dividing would give
            // NaN or noise, so up is used.
            normal = surface = distance > 1e-6f ? (from - to) / distance : Vector3.UnitY;
            point = to + normal * collider.radius;
            return distance;
        }
    }

    /// <summary>The distance between the shape and other corners.</summary>
    float Between(
        Vector3 offset,
        ReadOnlySpan<Vector3> corners,
        ReadOnlySpan<Plane> planes,
        out Vector3 point,
        out Vector3 normal,
        out Vector3 surface
    )
    {
        var own = localCorners.AsSpan(0, cornerCount);
        var distance = Gjk.Distance(own, offset, corners, out var from, out point);
        if (distance > 1e-5f)
        {
            normal = surface = (from - point) / distance;
            return distance;
        }

        // They overlap. The shortest way out is through the face that is closest to the surface.
        var best = float.NegativeInfinity;
        normal = Vector3.UnitY;
        foreach (ref readonly var plane in planes)
        {
            var height = float.PositiveInfinity;
            var deepest = Vector3.Zero;
            foreach (var corner in own)
            {
                var cornerHeight = Plane.DotCoordinate(plane, corner + offset);
                if (cornerHeight < height)
                {
                    height = cornerHeight;
                    deepest = corner + offset;
                }
            }
            // The least negative height wins: with depths of -0.3 and -0.1 behind two faces, the
            // way out is 0.1 through the second.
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
            // Turn has undone rotation and position. Dividing D by the scale completes the change
            // from world to collider space.
            plane = new Plane(plane.Normal, plane.D / scale);
            var height = float.PositiveInfinity;
            var deepest = Vector3.Zero;
            foreach (var corner in corners)
            {
                // Moving the shape by offset is the same as moving the target's corner the other
                // way, so the faces can stay where they are.
                var cornerHeight = Plane.DotCoordinate(plane, corner - offset);
                if (cornerHeight < height)
                {
                    height = cornerHeight;
                    deepest = corner;
                }
            }
            if (height > best)
            {
                best = height;
                // The shape's own face looks towards the target, but the reported normal has to
                // point from the target to the shape.
                normal = -plane.Normal;
                point = deepest;
            }
        }
        surface = normal;
        // The shapes count as overlapping here, so a slightly positive height becomes 0. Without
        // any planes the depth is unknown and 0 is returned.
        return best > float.NegativeInfinity ? MathF.Min(best, 0) : 0;
    }

    void SearchTarget<T>(T target, float from = 0)
        where T : struct, ITarget
    {
        var keep = view.Radius + target.Radius;
        Vector3 point,
            surface;
        if (!moves)
        {
            // Gap and radii are in collider space, while the limit is in world units. A gap of 0.5
            // with radii of 0.2 in total at scale 2 gives 0.6.
            var distance = (target.Gap(this, Vector3.Zero, out point, out _, out surface) - keep) * scale;
            if (distance <= limit)
                Add(distance, point, surface, key);
            return;
        }

        // The distance is a convex function of the movement, so a step along its slope never goes too far.
        var fraction = from;
        var touch = radius == 0 ? TouchOfRay : Touch;
        for (var step = 0; ; step++)
        {
            var gap = target.Gap(this, view.Delta * fraction, out point, out var normal, out surface) - keep;
            // Steps get shorter near a grazing touch, so they are capped. The place reached after
            // 32 steps is taken as the touch.
            if (gap <= touch || step == 32)
                break;
            var speed = -Vector3.Dot(view.Delta, normal);
            // Gives up if the rest of the movement can't close the gap. This also catches a speed
            // of zero or less, so the division below is by a positive number.
            if (speed * (limit - fraction) < gap - touch)
                return;
            // Aims for half the tolerance, so that the next gap falls within it. With gap 1, speed
            // 4 and touch 0.0001, the step is 0.2499875.
            fraction += (gap - touch * 0.5f) / speed;
            if (fraction > limit)
                return;
        }
        // Tests the surface normal and not the direction of the gap, so that at a smooth edge the
        // triangle itself decides and a sliding shape isn't stopped.
        if (!onlyAgainst || Vector3.Dot(view.Delta, surface) < -1e-5f * view.Delta.Length())
            Add(fraction, point, surface, key);
    }

    void Add(float fraction, Vector3 point, Vector3 normal, ColliderKey touched)
    {
        // Ties go to the lower entity and then the lower key, so that the closest hit doesn't
        // depend on the order of the visits.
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
        // The point is scaled before the pose is applied. The normal is only rotated, since a
        // uniform scale doesn't change directions.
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
            // Later tree walks and steps of a cast now end at this hit.
            limit = fraction;
        }
    }
}
