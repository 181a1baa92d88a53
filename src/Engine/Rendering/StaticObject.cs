using System.Numerics;

namespace Engine.Rendering;

/// <summary>What happens to a thing that hides the hero whom the camera films.</summary>
public enum ThingKind
{
    /// <summary>It is seen through as a whole.</summary>
    Whole,

    /// <summary>Heroes play on it, or it is too long to vanish as a whole, so it only has holes: one before the hero, and one right at the camera.</summary>
    Ground,

    /// <summary>A wide floor, or something as large as a mountain. Beyond it would be nothing, so it stays solid right at
    /// the camera.</summary>
    Landscape,
}

/// <summary>An object that never moves, as a member of a thing. What is attached to a wall, such as bars or windows, is
/// one thing with it. So are all meshes with the same <see cref="RenderMesh.Thing"/>.</summary>
/// <param name="Box">A box around the object, in the world.</param>
/// <param name="Thing">The number of the thing. Numbers begin at 0, and none is left out.</param>
public sealed record StaticObject(MeshInstance Instance, Bounds Box, int Thing, ThingKind Kind)
{
    /// <summary>An object is attached to a larger one if its middle or its top is in it, or no farther outside than this, in
    /// metres. So a trunk belongs to its tree, but what stands on a house is a thing of its own.</summary>
    const float Reach = 0.3f;

    /// <summary>Size up to which things are seen through as a whole. A mountain or a street would take too much of the
    /// level with it.</summary>
    const float MaxLength = 24,
        MaxWidth = 12;

    /// <summary>What is lower than this share of its width is a floor or a roof, and is never seen through as a
    /// whole.</summary>
    const float Flatness = 0.35f;

    /// <summary>Heroes play on what has a top of this width, in metres. On lower things, such as steps, it may be as narrow as
    /// the thing is high, but no narrower than a hero. Whoever is up there would stand in the air without it, so it is never
    /// seen through as a whole either.</summary>
    const float WidthOfGround = 2,
        WidthOfHero = 0.7f;

    /// <summary>What is narrower than this has something beyond it, in metres.</summary>
    const float WidthOfLandscape = 6;

    /// <summary>A top takes at least this share of what a thing covers. That of a tree or a rock takes less.</summary>
    const float ShareOfTop = 0.4f;

    public static StaticObject[] Of(IReadOnlyList<MeshInstance> instances)
    {
        var made = new StaticObject[instances.Count];
        var carriers = new List<(StaticObject carrier, Matrix4x4 inverse)>();
        var named = new Dictionary<int, StaticObject>();
        var things = 0;
        foreach (var i in Enumerable.Range(0, made.Length).OrderByDescending(i => VolumeOf(instances[i])))
        {
            var instance = instances[i];
            var box = BoxOf(instance);
            var top = box.Center with { Y = box.Max.Y };
            var isNamed = instance.Thing != 0;
            var carrier = isNamed
                ? named.GetValueOrDefault(instance.Thing)
                : carriers
                    .Find(larger =>
                        Holds(larger.carrier, larger.inverse, box.Center) || Holds(larger.carrier, larger.inverse, top)
                    )
                    .carrier;
            if (carrier != null)
            {
                made[i] = carrier with { Instance = instance, Box = box };
                continue;
            }
            var (width, length, height) = SizeOf(instance);
            var mayCarry =
                length <= MaxLength && width <= MaxWidth && height <= MaxLength && height >= width * Flatness;
            var widthOfTop = MathF.Max(Math.Clamp(height, WidthOfHero, WidthOfGround), width * ShareOfTop);
            var isGround = mayCarry && TopOf(instance) >= widthOfTop * length;
            var kind =
                isNamed || mayCarry && !isGround ? ThingKind.Whole
                : !mayCarry && width > WidthOfLandscape ? ThingKind.Landscape
                : ThingKind.Ground;
            made[i] = new StaticObject(instance, box, things++, kind);
            if (isNamed)
                named[instance.Thing] = made[i];
            if (mayCarry && Matrix4x4.Invert(instance.Transform, out var inverse))
                carriers.Add((made[i], inverse));
        }
        return made;
    }

    static (float width, float length, float height) SizeOf(MeshInstance instance)
    {
        var box = instance.Mesh.Bounds.Size;
        var m = instance.Transform;
        Span<Vector3> edges =
        [
            new Vector3(m.M11, m.M12, m.M13) * box.X,
            new Vector3(m.M21, m.M22, m.M23) * box.Y,
            new Vector3(m.M31, m.M32, m.M33) * box.Z,
        ];
        edges.Sort(static (a, b) => Steepness(b).CompareTo(Steepness(a)));
        var (a, b) = (edges[1].Length(), edges[2].Length());
        return (MathF.Min(a, b), MathF.Max(a, b), edges[0].Length());

        static float Steepness(Vector3 edge) => MathF.Abs(edge.Y) / MathF.Max(edge.Length(), 1e-5f);
    }

    /// <summary>Returns the area of all that faces up and is no steeper than a ramp, in square metres.</summary>
    static float TopOf(MeshInstance instance)
    {
        var corners = instance.Mesh.Vertices;
        var triangles = instance.Mesh.Indices;
        var side = MathF.Sign(instance.Transform.GetDeterminant());
        var area = 0f;
        for (var i = 0; i < triangles.Length; i += 3)
        {
            var a = At(triangles[i]);
            var normal = Vector3.Cross(At(triangles[i + 1]) - a, At(triangles[i + 2]) - a) * side;
            if (normal.Y > normal.Length() * 0.85f)
                area += normal.Y / 2;
        }
        return area;

        Vector3 At(int corner) => Vector3.Transform(corners[corner].Position, instance.Transform);
    }

    static Bounds BoxOf(MeshInstance instance)
    {
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (ref readonly var vertex in instance.Mesh.Vertices.AsSpan())
        {
            var position = Vector3.Transform(vertex.Position, instance.Transform);
            min = Vector3.Min(min, position);
            max = Vector3.Max(max, position);
        }
        return new Bounds(min, max);
    }

    static float VolumeOf(MeshInstance instance)
    {
        var size = instance.Mesh.Bounds.Size;
        return size.X * size.Y * size.Z * MathF.Abs(instance.Transform.GetDeterminant());
    }

    static bool Holds(StaticObject carrier, in Matrix4x4 inverse, Vector3 point)
    {
        var reach = new Vector3(Reach);
        if (point != Vector3.Clamp(point, carrier.Box.Min - reach, carrier.Box.Max + reach))
            return false;
        var box = carrier.Instance.Mesh.Bounds;
        var inside = Vector3.Transform(point, inverse);
        var nearest = Vector3.Clamp(inside, box.Min, box.Max);
        return Vector3.TransformNormal(inside - nearest, carrier.Instance.Transform).Length() <= Reach;
    }
}
