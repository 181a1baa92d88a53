using System.Numerics;

namespace Engine.Rendering;

public enum ParticleShape
{
    Soft,
    Disc,
    Ring,
    Star,
    Puff,
    Streak,
    Square,

    /// <summary>A ghost with a face, which always stays upright. Only particles have this shape.</summary>
    Ghost,
}

public struct Particle
{
    public Vector3 Position,
        Velocity;
    public Color Color;
    public float Size,
        Angle;

    /// <summary>Seconds since the particle was emitted, and the seconds after which it disappears.</summary>
    public float Age,
        Life;
    public float StartSize,
        StartAlpha,
        Spin;
    public uint Seed;
}

/// <summary>Particles that are drawn together, as flat pictures turned to the camera.</summary>
public sealed class ParticleCloud(int capacity = 64)
{
    public Particle[] Items = new Particle[capacity];
    public int Count;
    public ParticleShape Shape;

    /// <summary>When true, particles brighten what lies behind instead of covering it.</summary>
    public bool Glows;
    public int Layer;
    public bool Visible = true;
    public Texture? Texture;
    public Span<Particle> Live => Items.AsSpan(0, Count);

    public ref Particle Add()
    {
        if (Count == Items.Length)
            Array.Resize(ref Items, Math.Max(16, Count * 2));
        Items[Count] = default;
        return ref Items[Count++];
    }

    public void RemoveAt(int index) => Items[index] = Items[--Count];
}

/// <summary>A ribbon along the latest positions of something that moves.</summary>
public sealed class Trail(int capacity = 32)
{
    public readonly record struct Point(Vector3 Position, float Time);

    readonly Point[] points = new Point[capacity];
    int first;

    public int Count { get; private set; }
    public float Width = 0.3f,
        Life = 0.4f,
        MinimumStep = 0.05f;
    public Color Head = Color.White,
        Tail = Color.White.WithAlpha(0);
    public bool Emits = true,
        Visible = true,
        Glows;
    public int Layer;

    /// <summary>The points of the trail; index 0 is the oldest.</summary>
    public Point this[int index] => points[(first + index) % points.Length];

    /// <summary>Removes points that are too old, and adds the position if it is far enough from the last one.</summary>
    public void Advance(Vector3 position, float time)
    {
        while (Count > 0 && time - this[0].Time > Life)
            Drop();
        if (!Emits || Count > 0 && Vector3.Distance(this[Count - 1].Position, position) < MinimumStep)
            return;
        if (Count == points.Length)
            Drop();
        points[(first + Count++) % points.Length] = new Point(position, time);
    }

    public void Clear() => Count = 0;

    void Drop()
    {
        first = (first + 1) % points.Length;
        Count--;
    }
}

/// <summary>A flat picture that is projected onto the ground below it, such as a hero's shadow or a landing
/// mark.</summary>
public sealed class Decal
{
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Width, reach downwards, and length.</summary>
    public Vector3 Size = Vector3.One;
    public Color Color = Color.Black.WithAlpha(0.45f);
    public ParticleShape Shape = ParticleShape.Soft;
    public Texture? Texture;
    public bool Visible = true;
    public int Layer;
}

/// <summary>Lines for developers. They are shown for some seconds or, with 0 seconds, for a single frame.</summary>
public sealed class DebugLines
{
    public readonly record struct Line(Vector3 From, Vector3 To, Color Color, float Seconds);

    readonly List<Line> lines = [];

    public Color Color = Color.White;
    public IReadOnlyList<Line> Lines => lines;

    public void Add(Vector3 from, Vector3 to, float seconds = 0) => lines.Add(new Line(from, to, Color, seconds));

    public void Ray(Vector3 from, Vector3 offset, float seconds = 0) => Add(from, from + offset, seconds);

    internal void Age(float delta)
    {
        for (var i = lines.Count - 1; i >= 0; i--)
        {
            if (lines[i].Seconds <= 0)
                lines.RemoveAt(i);
            else
                lines[i] = lines[i] with { Seconds = lines[i].Seconds - delta };
        }
    }
}
