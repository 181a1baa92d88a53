using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>What a quad shows. The shapes of particles follow <see cref="Particle"/>, in the order of
/// <see cref="ParticleShape"/>.</summary>
public enum FlatKind : byte
{
    Shape,
    Picture,
    Letter,
    Particle,
}

/// <summary>The features of the shader that some quads need. On machines without a graphics card, large quads are drawn
/// much faster when they need few.</summary>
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

/// <summary>A vertex of a flat quad. Each quad has four: lower left, upper left, upper right, lower right.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct FlatVertex
{
    /// <summary>Position on the canvas, and in the texture.</summary>
    public Vector2 Position,
        Uv;

    /// <summary>Position relative to the middle of the shape, and half of the shape's size.</summary>
    public Vector2 Inside,
        Half;

    /// <summary>Colours as a byte each of R, G, B and A.</summary>
    public uint Color,
        BorderColor;
    public float Radius,
        Border;

    /// <summary>How far the edge fades out: the softness of a shadow, or the width of a letter's outline.</summary>
    public float Softness;
    public float Kind;

    /// <summary>Index of the <see cref="FlatClip"/> that limits the quad; 0 for none.</summary>
    public float Clip;

    /// <summary>0 shows the quad in grey, 1 in its own colours.</summary>
    public float Saturation;
}

/// <summary>Limits drawing to a rectangle, which can have round corners and a soft edge.</summary>
/// <param name="Outer">Index of the clip that cuts off a part of this one, and so limits drawing too; 0 for
/// none.</param>
public readonly record struct FlatClip(Vector2 Min, Vector2 Max, float Radius, float Softness, int Outer = 0);

/// <summary>All that a canvas shows, ready to draw: its quads, the textures that they need, and where the canvas
/// is.</summary>
public sealed class CanvasPicture
{
    public const int MaxClips = 48;

    /// <summary>While there are fewer batches than this, large quads get a batch of their own.</summary>
    const int SplitsUpTo = 44;

    /// <summary>Quads that are drawn in a single call.</summary>
    public record struct Batch
    {
        public Texture? Texture;
        public Material? Material;
        public bool Adds;
        public FlatNeeds Needs;
        public int First,
            Count;

        /// <summary>Tells whether quads fit into the batch. Shapes without a texture fit any, and a batch without a
        /// texture takes on the first one that comes.</summary>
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

    /// <summary>Changes whenever the vertices do.</summary>
    public int Version { get; private set; }

    /// <summary>Converts points of the canvas into points of the world, or of the window (-1 to 1) when no camera sees
    /// the canvas.</summary>
    public Matrix4x4 Matrix = Matrix4x4.Identity;
    public bool IsInWorld,
        LiesOnThing;

    /// <summary>How much the canvas is seen, from 0 to 1. The renderer sets it while something it lies on is in the way of
    /// the camera.</summary>
    public float Share = 1;

    /// <summary>The only camera that sees the canvas; null for all cameras that see its layer.</summary>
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

    /// <summary>Adds vertices, which the caller then fills.</summary>
    /// <param name="isLarge">True for quads that cover much of the screen, and so are worth a batch of their
    /// own.</param>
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

/// <summary>Many small pictures in a single texture, so that they can be drawn together. Only the rows that changed are
/// sent to the graphics driver.</summary>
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

    /// <summary>Grows whenever the atlas was emptied to make room. All areas that it returned before are invalid
    /// then.</summary>
    public int Generation { get; private set; }

    /// <summary>Number of rows, from the first one, that hold pictures. All others are empty.</summary>
    public int UsedRows => Math.Min(side, y + rowHeight + Gap);

    /// <summary>The rows that changed since <see cref="ForgetChanges"/>.</summary>
    public (int from, int to) Changed { get; private set; }

    public void ForgetChanges() => Changed = (side, 0);

    /// <summary>Adds a picture, and returns where it is: left, top, width and height as shares.</summary>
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
        var area = new Vector4(x, y, width, height) / side;
        x += width + Gap;
        rowHeight = Math.Max(rowHeight, height);
        Touch();
        return area;
    }
}
