/*
 * Searches the differences between the corners of two solids for the point of their hull that is
 * nearest to the origin; its length is the distance. Distance keeps a simplex of such differences,
 * asks Extreme for the next one towards the origin, and lets Reduce cut the simplex down to the
 * corners that matter. Reduce hands over to Face, Edge and Corner, which also write the weights
 * that Points needs at the end. The working memory is on the stack, so calls share no state.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>Computes the distance between two convex solids by the GJK algorithm. The solids are given by their
/// corners.</summary>
static class Gjk
{
    /// <summary>A corner of the simplex: W is the difference of point A on the first solid and point B on the
    /// second.</summary>
    struct Vertex
    {
        public Vector3 W,
            A,
            B;
        /// <summary>
        /// Weight of this corner in the closest point. The weights of a reduced simplex add up to
        /// 1, and the same weights applied to A and B give the points on the two solids.
        /// </summary>
        public float Share;
    }

    /// <summary>Returns the distance between the solids, and their closest points. The distance is 0 when they
    /// overlap.</summary>
    public static float Distance(
        ReadOnlySpan<Vector3> a,
        Vector3 offset,
        ReadOnlySpan<Vector3> b,
        out Vector3 onA,
        out Vector3 onB
    )
    {
        Span<Vertex> simplex = stackalloc Vertex[4];
        // The reduction works on this copy, so that a step that brings no gain leaves the last
        // good simplex untouched.
        Span<Vertex> next = stackalloc Vertex[4];
        var count = 1;
        simplex[0] = new Vertex
        {
            A = a[0] + offset,
            B = b[0],
            W = a[0] + offset - b[0],
            Share = 1,
        };
        var closest = simplex[0].W;
        // This stays squared throughout the loop; the root is taken only on return.
        var distance = closest.LengthSquared();
        for (var step = 0; step < 32; step++)
        {
            if (distance < 1e-12f)
                return Inside(simplex[..count], out onA, out onB);
            // The offset can be left out here: it moves all corners of the first solid alike, so
            // it doesn't change which is furthest.
            var i = Extreme(a, -closest);
            var j = Extreme(b, closest);
            var vertex = new Vertex
            {
                A = a[i] + offset,
                B = b[j],
                W = a[i] + offset - b[j],
            };
            // Stops when the new corner is hardly nearer to the origin along the search direction.
            // With closest (0, 0, 2) the squared distance is 4: a corner at Z = 2 gives 4 - 4 = 0
            // and ends the search, one at Z = 1 gives 4 - 2 = 2 and goes on.
            if (distance - Vector3.Dot(closest, vertex.W) <= 1e-6f * distance)
                break;
            // A corner that is already in the simplex can't improve it, and a duplicate would make
            // it degenerate.
            var known = false;
            foreach (ref readonly var corner in simplex[..count])
                known |= corner.W == vertex.W;
            if (known)
                break;

            simplex[..count].CopyTo(next);
            // There is room for it, because the simplex has at most three corners here: a
            // reduction that keeps four ends the search below.
            next[count] = vertex;
            var size = count + 1;
            var point = Reduce(next, ref size);
            // Four corners are left only if they enclose the origin, which means that the solids
            // overlap.
            if (size == 4)
                return Inside(next, out onA, out onB);
            var better = point.LengthSquared();
            if (better >= distance)
                break;
            next[..size].CopyTo(simplex);
            count = size;
            closest = point;
            distance = better;
        }
        Points(simplex[..count], out onA, out onB);
        return MathF.Sqrt(distance);
    }

    static float Inside(ReadOnlySpan<Vertex> simplex, out Vector3 onA, out Vector3 onB)
    {
        Points(simplex, out onA, out onB);
        return 0;
    }

    static void Points(ReadOnlySpan<Vertex> simplex, out Vector3 onA, out Vector3 onB)
    {
        onA = onB = Vector3.Zero;
        foreach (ref readonly var vertex in simplex)
        {
            onA += vertex.A * vertex.Share;
            onB += vertex.B * vertex.Share;
        }
    }

    /// <summary>Index of the point that is furthest in a direction.</summary>
    static int Extreme(ReadOnlySpan<Vector3> points, Vector3 direction)
    {
        var best = float.NegativeInfinity;
        var index = 0;
        for (var i = 0; i < points.Length; i++)
        {
            var reach = Vector3.Dot(points[i], direction);
            if (reach > best)
            {
                best = reach;
                index = i;
            }
        }
        return index;
    }

    /// <summary>Finds the point of the simplex that is closest to the origin, and drops the corners that it doesn't
    /// depend on.</summary>
    static Vector3 Reduce(Span<Vertex> s, ref int count)
    {
        switch (count)
        {
            case 2:
                return Edge(s, ref count);
            case 3:
                return Face(s, ref count);
        }
        Span<Vertex> trial = stackalloc Vertex[3];
        Span<Vertex> best = stackalloc Vertex[3];
        var found = float.PositiveInfinity;
        var nearest = Vector3.Zero;
        var size = 0;
        // Tries the four faces, each time leaving out one corner: for left = 1 the face is 0, 2,
        // 3.
        for (var left = 0; left < 4; left++)
        {
            var a = s[left == 0 ? 1 : 0];
            var b = s[left <= 1 ? 2 : 1];
            var c = s[left <= 2 ? 3 : 2];
            var normal = Vector3.Cross(b.W - a.W, c.W - a.W);
            var origin = -Vector3.Dot(normal, a.W);
            var inner = Vector3.Dot(normal, s[left].W - a.W);
            // The origin is on the same side of this face as the corner left out, so the face
            // doesn't separate it from the tetrahedron. A product of 0, as in a flat tetrahedron,
            // still tries the face.
            if (origin * inner > 0)
                continue;
            trial[0] = a;
            trial[1] = b;
            trial[2] = c;
            var corners = 3;
            var point = Face(trial, ref corners);
            if (point.LengthSquared() >= found)
                continue;
            found = point.LengthSquared();
            nearest = point;
            size = corners;
            trial.CopyTo(best);
        }
        if (size == 0)
        {
            // No face separates the origin, so it is inside. The equal weights make the reported
            // points plain averages of the corners.
            foreach (ref var vertex in s)
                vertex.Share = 0.25f;
            return Vector3.Zero;
        }
        best[..size].CopyTo(s);
        count = size;
        return nearest;
    }

    static Vector3 Edge(Span<Vertex> s, ref int count)
    {
        var along = s[1].W - s[0].W;
        var t = -Vector3.Dot(s[0].W, along);
        var length = along.LengthSquared();
        // Both limits are tested before the division. Two equal corners give t = 0 and end here,
        // so the length is never 0 below.
        if (t <= 0)
            return Corner(s, 0, ref count);
        if (t >= length)
            return Corner(s, 1, ref count);
        t /= length;
        s[0].Share = 1 - t;
        s[1].Share = t;
        count = 2;
        return s[0].W + along * t;
    }

    static Vector3 Corner(Span<Vertex> s, int corner, ref int count)
    {
        s[0] = s[corner];
        s[0].Share = 1;
        count = 1;
        return s[0].W;
    }

    /// <summary>
    /// Moves the two corners to the front, where Edge expects them. Edge can still reduce them to
    /// one.
    /// </summary>
    static Vector3 Side(Span<Vertex> s, int from, int to, ref int count)
    {
        (s[0], s[1]) = (s[from], s[to]);
        return Edge(s, ref count);
    }

    static Vector3 Face(Span<Vertex> s, ref int count)
    {
        // Tests the regions around the triangle in turn: a corner if the origin projects beyond
        // both of its edges, a side if it projects beyond that side, otherwise the interior.
        var a = s[0].W;
        var b = s[1].W;
        var c = s[2].W;
        var ab = b - a;
        var ac = c - a;
        var (d1, d2) = (-Vector3.Dot(ab, a), -Vector3.Dot(ac, a));
        if (d1 <= 0 && d2 <= 0)
            return Corner(s, 0, ref count);
        var (d3, d4) = (-Vector3.Dot(ab, b), -Vector3.Dot(ac, b));
        if (d3 >= 0 && d4 <= d3)
            return Corner(s, 1, ref count);
        var vc = d1 * d4 - d3 * d2;
        if (vc <= 0 && d1 >= 0 && d3 <= 0)
            return Side(s, 0, 1, ref count);
        var (d5, d6) = (-Vector3.Dot(ab, c), -Vector3.Dot(ac, c));
        if (d6 >= 0 && d5 <= d6)
            return Corner(s, 2, ref count);
        var vb = d5 * d2 - d1 * d6;
        if (vb <= 0 && d2 >= 0 && d6 <= 0)
            return Side(s, 0, 2, ref count);
        var va = d3 * d6 - d5 * d4;
        if (va <= 0 && d4 - d3 >= 0 && d5 - d6 >= 0)
            return Side(s, 1, 2, ref count);
        // va, vb and vc are proportional to the weights of a, b and c. For (-1, -1, 2), (3, -1, 2)
        // and (-1, 3, 2) they are 128, 64 and 64, so the weights are 0.5, 0.25 and 0.25, and the
        // closest point is (0, 0, 2).
        var sum = 1 / (va + vb + vc);
        s[1].Share = vb * sum;
        s[2].Share = vc * sum;
        s[0].Share = 1 - s[1].Share - s[2].Share;
        count = 3;
        return a + ab * s[1].Share + ac * s[2].Share;
    }
}
