using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>Finds out which batches of a canvas stand still, so that they need not be painted again in each
/// frame.</summary>
public sealed class CanvasStillness
{
    /// <summary>What has looked the same for this many frames stands still.</summary>
    public const int FirstPatience = 10;

    /// <summary>What stood and then changed has to look the same for longer the next time. So a banner that turns every
    /// few seconds soon counts as moving all the time.</summary>
    const int Growth = 4,
        MostPatience = 640;

    readonly record struct Look(CanvasPicture.Batch Batch, int Texture, int Material)
    {
        /// <summary>The frame in which the batch last looked different.</summary>
        public long Since { get; init; }
        public int Patience { get; init; } = FirstPatience;

        public bool Stands(long frame) => frame - Since >= Patience;
    }

    readonly List<Look> looks = [];
    readonly List<FlatClip> clips = [];
    FlatVertex[] vertices = [];
    Matrix4x4 matrix;
    int order,
        version;
    long lastFrame = long.MinValue;

    /// <summary>Returns the frame in which a batch last looked different.</summary>
    public long Since(int batch) => looks[batch].Since;

    public bool Stands(int batch) => looks[batch].Stands(lastFrame);

    /// <summary>Compares the canvas with what it was in the last frame. Call it in every frame that shows the
    /// canvas.</summary>
    public void Follow(CanvasPicture picture, long frame)
    {
        var isComparable =
            lastFrame == frame - 1
            && order == picture.Order
            && matrix == picture.Matrix
            && CollectionsMarshal.AsSpan(clips).SequenceEqual(CollectionsMarshal.AsSpan(picture.Clips));
        if (!isComparable)
            looks.Clear();
        for (var i = 0; i < picture.Batches.Count; i++)
        {
            var batch = picture.Batches[i];
            var look = new Look(batch, StateOf(batch.Texture), StateOf(batch.Material)) { Since = frame };
            if (i == looks.Count)
                looks.Add(look);
            else if (LooksSame(looks[i], look, picture))
                looks[i] = looks[i] with { Batch = batch };
            else
                looks[i] = look with { Patience = PatienceAfter(looks[i], frame) };
        }
        looks.RemoveRange(picture.Batches.Count, looks.Count - picture.Batches.Count);
        lastFrame = frame;
        Remember(picture);
    }

    static int PatienceAfter(Look old, long frame) =>
        old.Stands(frame - 1) ? Math.Min(old.Patience * Growth, MostPatience) : old.Patience;

    bool LooksSame(in Look old, in Look look, CanvasPicture picture)
    {
        // All other materials of the menus move by themselves.
        if (look.Batch.Material is { Shader: not Shaders.Gleam })
            return false;
        // The vertices of the batch may have moved, when there are more or fewer before them.
        var isAlike =
            old.Batch with { First = look.Batch.First } == look.Batch
            && old.Texture == look.Texture
            && old.Material == look.Material;
        if (!isAlike)
            return false;
        if (version == picture.Version)
            return true;
        var before = vertices.AsSpan(old.Batch.First * 4, old.Batch.Count * 4);
        var now = picture.Vertices.Slice(look.Batch.First * 4, look.Batch.Count * 4);
        return MemoryMarshal.AsBytes<FlatVertex>(before).SequenceEqual(MemoryMarshal.AsBytes(now));
    }

    void Remember(CanvasPicture picture)
    {
        if (version != picture.Version || vertices.Length < picture.Count)
        {
            if (vertices.Length < picture.Count)
                vertices = new FlatVertex[picture.Count * 5 / 4];
            picture.Vertices.CopyTo(vertices);
        }
        version = picture.Version;
        order = picture.Order;
        matrix = picture.Matrix;
        clips.Clear();
        clips.AddRange(picture.Clips);
    }

    /// <summary>Returns a number that changes with what a texture shows. An atlas only gets more to show, until it is
    /// emptied.</summary>
    static int StateOf(Texture? texture) =>
        texture switch
        {
            null => 0,
            Atlas atlas => atlas.Generation,
            RenderTexture target => HashCode.Combine(target.Version, target.Drawings),
            _ => texture.Version,
        };

    static int StateOf(Material? material) => material?.Properties.Version ?? 0;
}
