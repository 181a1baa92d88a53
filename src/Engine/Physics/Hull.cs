/*
 * Builds convex solids as a list of corners and a list of outward face planes, with bounds taken
 * from the corners. Box and Cylinder compute both lists directly from the geometry. Around derives
 * them from loose points: FindTetrahedron supplies a first solid, and the hull then grows point by
 * point until nothing lies outside. All planes follow one rule, that a point inside gives a
 * negative value, and Around relies on it to see which faces a point is in front of.
 */
using System.Numerics;
using Engine.Maths;

namespace Engine.Physics;

/// <summary>A convex solid with flat faces.</summary>
sealed class Hull
{
    public readonly Vector3[] Points;

    /// <summary>The planes of the faces. Their normals point outwards.</summary>
    public readonly Plane[] Faces;
    public readonly Aabb Bounds = Aabb.Empty;

    Hull(Vector3[] points, Plane[] faces)
    {
        Points = points;
        Faces = faces;
        foreach (var point in points)
            Bounds = Bounds.Including(point);
    }

    public static Hull Box(in BoxGeometry box)
    {
        var points = new Vector3[8];
        var faces = new Plane[6];
        Write(box, points, faces);
        return new Hull(points, faces);
    }

    /// <summary>The eight corners and six faces of a box.</summary>
    public static void Write(in BoxGeometry box, Span<Vector3> points, Span<Plane> faces)
    {
        var half = box.Size * 0.5f;
        for (var i = 0; i < 8; i++)
        {
            // The three low bits of i choose the signs of X, Y and Z: i = 5 is binary 101 and
            // gives (+, -, +).
            var corner = half * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1);
            points[i] = box.Center + Vector3.Transform(corner, box.Orientation);
        }
        for (var i = 0; i < 6; i++)
        {
            var normal = Vector3.Zero;
            // The upper bits of i are the axis and the lowest is the sign, so i = 3 is the face
            // towards +Y.
            normal[i >> 1] = (i & 1) == 0 ? -1 : 1;
            normal = Vector3.Transform(normal, box.Orientation);
            faces[i] = new Plane(normal, -Vector3.Dot(normal, box.Center) - half[i >> 1]);
        }
    }

    public static Hull Cylinder(in CylinderGeometry cylinder)
    {
        var sides = Math.Clamp(cylinder.SideCount, 3, 64);
        var points = new Vector3[sides * 2];
        var faces = new Plane[sides + 2];
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = Rotations.SinCos(MathF.Tau * i / sides);
            var rim = new Vector3(cos * cylinder.Radius, sin * cylinder.Radius, cylinder.Height * 0.5f);
            points[i * 2] = ToWorld(rim, cylinder);
            points[i * 2 + 1] = ToWorld(rim with { Z = -rim.Z }, cylinder);
            (sin, cos) = Rotations.SinCos(MathF.Tau * (i + 0.5f) / sides);
            // The corners lie on the circle, so the flat sides are closer to the axis than the
            // radius. With 20 sides and radius 1 they are at cos(9°), about 0.988. Each normal
            // points midway between two corners.
            faces[i] = Face(new Vector3(cos, sin, 0), cylinder.Radius * (float)Math.Cos(MathF.PI / sides), cylinder);
        }
        faces[sides] = Face(Vector3.UnitZ, cylinder.Height * 0.5f, cylinder);
        faces[sides + 1] = Face(-Vector3.UnitZ, cylinder.Height * 0.5f, cylinder);
        return new Hull(points, faces);

        static Vector3 ToWorld(Vector3 point, in CylinderGeometry geometry) =>
            Vector3.Transform(point, geometry.Orientation) + geometry.Center;
        static Plane Face(Vector3 normal, float distance, in CylinderGeometry geometry)
        {
            normal = Vector3.Transform(normal, geometry.Orientation);
            return new Plane(normal, -Vector3.Dot(normal, geometry.Center) - distance);
        }
    }

    /// <summary>Finds the convex hull of some points. It begins with four of them, and then adds each point that lies
    /// outside.</summary>
    public static Hull Around(ReadOnlySpan<Vector3> cloud)
    {
        var all = cloud.ToArray().Distinct().ToArray();
        var (a, b, c, d) = FindTetrahedron(all);
        var faces = new List<(int a, int b, int c, Plane plane)>();
        // Each edge occurs in two faces, in opposite directions. Toggle depends on that, and new
        // faces keep it up.
        Add(a, b, c);
        Add(a, c, d);
        Add(a, d, b);
        Add(b, d, c);
        var size = all.Max(point => Vector3.Distance(point, all[a]));
        // Relative to the size of the cloud, so that rounding doesn't make points on a face count
        // as outside.
        var tolerance = size * 1e-5f;
        var rim = new List<(int from, int to)>();
        for (var i = 0; i < all.Length; i++)
        {
            rim.Clear();
            // Removes the faces that the point is in front of. Going backwards keeps the remaining
            // indexes valid after RemoveAt.
            for (var f = faces.Count - 1; f >= 0; f--)
            {
                if (Plane.DotCoordinate(faces[f].plane, all[i]) <= tolerance)
                    continue;
                Toggle(faces[f].a, faces[f].b);
                Toggle(faces[f].b, faces[f].c);
                Toggle(faces[f].c, faces[f].a);
                faces.RemoveAt(f);
            }
            // The edges left over surround the hole, and each forms a new face with the point. For
            // a point inside, no face was removed and nothing is added.
            foreach (var (from, to) in rim)
                Add(from, to, i);
        }
        var planes = new List<Plane>();
        // A convex solid has one flat side per direction, so triangles with almost the same normal
        // share a plane. A cube's twelve triangles give six planes.
        foreach (var face in faces)
            if (!planes.Exists(plane => Vector3.Dot(plane.Normal, face.plane.Normal) > 0.99999f))
                planes.Add(face.plane);
        // Points that no remaining face uses are inside the hull or on its surface, and are
        // dropped.
        var used = faces.SelectMany(face => new[] { face.a, face.b, face.c }).Distinct().Order();
        return new Hull([.. used.Select(i => all[i])], [.. planes]);

        void Add(int from, int to, int tip)
        {
            var normal = Vector3.Normalize(Vector3.Cross(all[to] - all[from], all[tip] - all[from]));
            // Three corners in a line have no normal: normalizing the zero vector gives NaN, and
            // no face is added.
            if (float.IsFinite(normal.X))
                faces.Add((from, to, tip, new Plane(normal, -Vector3.Dot(normal, all[from]))));
        }

        void Toggle(int from, int to)
        {
            // An edge between two removed faces comes up once in each direction and cancels out.
            // Removing (0, 1, 2) and (0, 2, 3) leaves 0-1, 1-2, 2-3 and 3-0.
            if (!rim.Remove((to, from)))
                rim.Add((from, to));
        }
    }

    /// <summary>Finds four points that enclose a volume. The first three are in order as seen from outside.</summary>
    static (int, int, int, int) FindTetrahedron(Vector3[] all)
    {
        var a = 0;
        // Takes the point furthest from the first point, then from the line, then from the plane,
        // which keeps the tetrahedron from being needlessly thin.
        var b = Farthest(point => Vector3.DistanceSquared(point, all[a]));
        var along = Vector3.Normalize(all[b] - all[a]);
        var c = Farthest(point => Vector3.Cross(point - all[a], along).LengthSquared());
        var normal = Vector3.Normalize(Vector3.Cross(all[b] - all[a], all[c] - all[a]));
        var d = Farthest(point => MathF.Abs(Vector3.Dot(point - all[a], normal)));
        var height = Vector3.Dot(all[d] - all[a], normal);
        // Written as a negation so that NaN, which results from points that are all in a line, is
        // rejected too.
        if (!(MathF.Abs(height) > 1e-5f))
            throw new ArgumentException("A convex collider needs points that span a solid.");
        // The normal of a, b, c must point away from d. If d is on its positive side, swapping b
        // and c turns it round.
        return height < 0 ? (a, b, c, d) : (a, c, b, d);

        int Farthest(Func<Vector3, float> measure)
        {
            var best = 0;
            for (var i = 1; i < all.Length; i++)
                if (measure(all[i]) > measure(all[best]))
                    best = i;
            return best;
        }
    }
}
