using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>What a quad shows. The forms of particles follow <see cref="Particle"/> in the order of
/// <see cref="ParticleShape"/>.</summary>
public enum FlatKind : byte
{
    Shape,
    Picture,
    Letter,
    Particle,
}

/// <summary>What it takes to draw some quads. Where a processor draws, large ones are much cheaper when nothing else is asked
/// for.</summary>
[Flags]
public enum FlatNeeds : byte
{
    None,
    Shapes = 1,
    Pictures = 2,
    Letters = 4,
    Clips = 8,
    More = 16,
    All = 31,
}

/// <summary>A corner of something flat. Four make a quad: lower left, upper left, upper right, lower right.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct FlatVertex
{
    /// <summary>On the canvas, and in the texture.</summary>
    public Vector2 Position,
        Uv;

    /// <summary>From the middle of the shape, and half of its size.</summary>
    public Vector2 Inside,
        Half;

    /// <summary>R, G, B, A, a byte each.</summary>
    public uint Color,
        BorderColor;
    public float Radius,
        Border;

    /// <summary>How far the edge runs out: a shadow for shapes, the width of an outline for letters.</summary>
    public float Softness;
    public float Kind;

    /// <summary>Which of the canvas' limits holds; 0 for none.</summary>
    public float Clip;

    /// <summary>0 is grey, 1 as it is.</summary>
    public float Saturation;
}

/// <summary>Limits what is drawn to a rectangle with round corners and, if wanted, a soft rim.</summary>
public readonly record struct FlatClip(Vector2 Min, Vector2 Max, float Radius, float Softness);

/// <summary>All that one canvas shows, ready to draw: quads, the textures they need, and where the canvas stands.</summary>
public sealed class CanvasPicture
{
    public const int MaxClips = 48;
    const int SplitsUpTo = 22;

    /// <summary>Quads drawn in one call.</summary>
    public struct Batch
    {
        public Texture? Texture;
        public Material? Material;
        public bool Adds;
        public FlatNeeds Needs;
        public int First,
            Count;

        /// <summary>Shapes without a texture fit into any batch, and a batch without one takes the first that comes.</summary>
        public readonly bool Accepts(Texture? texture, Material? material, bool adds, FlatNeeds needs)
        {
            var textureFits = texture == null || Texture == null || Texture == texture;
            return textureFits && Material == material && Adds == adds && Needs == needs;
        }
    }

    FlatVertex[] vertices = new FlatVertex[1024];

    public int Count { get; private set; }
    public ReadOnlySpan<FlatVertex> Vertices => vertices.AsSpan(0, Count);
    public List<Batch> Batches { get; } = [];
    public List<FlatClip> Clips { get; } = [default];

    /// <summary>Changes with the vertices.</summary>
    public int Version { get; private set; }

    /// <summary>From the canvas to the world, or to the window (-1 to 1) when no camera sees it.</summary>
    public Matrix4x4 Matrix = Matrix4x4.Identity;
    public bool IsInWorld;

    /// <summary>The only camera that sees it; null for all whose layers fit.</summary>
    public Camera? Camera;
    public int Layer,
        Order;

    public void Begin()
    {
        Count = 0;
        Batches.Clear();
        Clips.RemoveRange(1, Clips.Count - 1);
        Version++;
    }

    /// <summary>Room for more vertices, which belong to a texture or to none.</summary>
    /// <param name="isLarge">It covers much of the screen, and is worth a call of its own.</param>
    public Span<FlatVertex> Add(
        int count,
        Texture? texture,
        bool adds = false,
        Material? material = null,
        FlatNeeds needs = FlatNeeds.All,
        bool isLarge = false
    )
    {
        isLarge &= Batches.Count < SplitsUpTo;
        if (!isLarge)
            needs = FlatNeeds.All;
        while (Count + count > vertices.Length)
            Array.Resize(ref vertices, vertices.Length * 2);
        var batches = CollectionsMarshal.AsSpan(Batches);
        if (batches.IsEmpty || !batches[^1].Accepts(texture, material, adds, needs))
            Batches.Add(
                new Batch
                {
                    First = Count / 4,
                    Adds = adds,
                    Material = material,
                    Needs = needs,
                }
            );
        ref var batch = ref CollectionsMarshal.AsSpan(Batches)[^1];
        batch.Texture ??= texture;
        batch.Count += count / 4;
        Count += count;
        return vertices.AsSpan(Count - count, count);
    }
}

/// <summary>Many small pictures in one texture, so that they can be drawn together. Only what changed is sent to the
/// driver.</summary>
public sealed class Atlas : Texture
{
    const int Gap = 2;

    readonly int side,
        channels;
    int x = Gap,
        y = Gap,
        rowHeight;

    public Atlas(string name, int side, int channels)
        : base(name, side, side, new byte[side * side * channels])
    {
        this.side = side;
        this.channels = channels;
        Changed = (0, side);
    }

    public int Channels => channels;

    /// <summary>Grows whenever it was emptied to make room: all places got before are void.</summary>
    public int Generation { get; private set; }

    /// <summary>The rows that changed since the driver last took them.</summary>
    public (int from, int to) Changed { get; private set; }

    public void ForgetChanges() => Changed = (side, 0);

    /// <summary>Puts a picture in, and tells where: left, top, width and height as shares.</summary>
    public Vector4 Put(int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (x + width + Gap > side)
        {
            x = Gap;
            y = y + rowHeight + Gap;
            rowHeight = 0;
        }
        if (y + height + Gap > side)
        {
            x = Gap;
            y = Gap;
            rowHeight = 0;
            Array.Clear(Pixels!);
            Generation++;
            Changed = (0, side);
        }
        for (var row = 0; row < height; row++)
            pixels
                .Slice(row * width * channels, width * channels)
                .CopyTo(Pixels.AsSpan(((y + row) * side + x) * channels));
        Changed = (Math.Min(Changed.from, y), Math.Max(Changed.to, y + height));
        var place = new Vector4(x, y, width, height) / side;
        x += width + Gap;
        rowHeight = Math.Max(rowHeight, height);
        Touch();
        return place;
    }
}
