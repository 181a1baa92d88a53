using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>The part that draws canvases into the window. Without a graphics card, each pixel takes time. Most of a menu
/// stands still, so it is then painted once into layers, which each frame only lays over what moves. Matches show too little
/// on the screen for that.</summary>
sealed unsafe partial class CanvasRenderer
{
    /// <summary>The part of a layer that holds anything is found in cells of this many pixels.</summary>
    const int CellSize = 32;

    /// <summary>A layer is only worth its memory if it spares painting this share of the window.</summary>
    const float WorthPainting = 0.3f;

    /// <summary>A batch of a canvas, and the frame in which it last looked different.</summary>
    readonly record struct Piece(CanvasPicture Picture, int Index, bool Stands, long Since)
    {
        public CanvasPicture.Batch Batch => Picture.Batches[Index];
    }

    /// <summary>What successive pieces look like together. It has no surface if it isn't worth one.</summary>
    sealed record Layer(Piece First, int Count, bool HidesAll, long PaintedAt)
    {
        public Surface? Surface { get; set; }
        public PixelArea Area { get; set; }

        /// <summary>Rectangles that hold all that was painted.</summary>
        public List<PixelArea> Parts { get; set; } = [];
        public long LastUsed { get; set; }
    }

    readonly List<Piece> pieces = [];
    readonly List<Layer> layers = [];
    readonly uint emptyArray = Gl.Make(Gl.GenVertexArrays);
    ShaderProgram? layerProgram;
    bool usesLayers,
        paintsLayer;
    (Vector2 Size, int SkippedMips, int? Letters) conditions;

    /// <summary>Draws the canvases on the screen into the window, over everything else.</summary>
    public void DrawWindow(
        RenderScene scene,
        Vector2 size,
        float time,
        bool showsWorld,
        int skippedMips,
        ref FrameCost cost
    )
    {
        frame++;
        usesLayers = !showsWorld && SoftwareDriver.IsUsed;
        CollectPieces(firstBatch: CollectSeen(scene));
        if (conditions != (conditions = (size, skippedMips, scene.Letters?.Generation)))
            DropLayers(layer => true);

        Gl.Disable(Gl.DepthTest);
        BeginDrawing();
        var context = new Context(scene, Matrix4x4.Identity, time, size);
        var start = 0;
        while (start < pieces.Count)
        {
            var end = EndOf(start);
            var layer = pieces[start].Stands ? LayerOf(context, start, end, ref cost) : null;
            if (layer?.Surface != null)
                Show(layer, ref cost);
            else
                DrawPieces(context, start, end, ref cost);
            start = end;
        }
        EndDrawing();
        DropLayers(layer => layer.LastUsed != frame);
        if (frame % KeepFrames == 0)
            DropUnused();
    }

    void CollectPieces(int firstBatch)
    {
        pieces.Clear();
        foreach (var picture in sorted)
        {
            var stillness = HeldFor(picture).Stillness;
            if (usesLayers)
                stillness.Follow(picture, frame);
            for (var i = firstBatch; i < picture.Batches.Count; i++)
                pieces.Add(
                    usesLayers
                        ? new Piece(picture, i, stillness.Stands(i), stillness.Since(i))
                        : new Piece(picture, i, Stands: false, frame)
                );
            firstBatch = 0;
        }
    }

    /// <summary>Returns the end of the pieces that can share a layer, or that all move.</summary>
    int EndOf(int start)
    {
        var stands = pieces[start].Stands;
        var mayCoverLight = !stands || HidesAll(start);
        var end = start + 1;
        while (end < pieces.Count && pieces[end].Stands == stands && (mayCoverLight || !CoversLight(end)))
            end++;
        return end;
    }

    /// <summary>Light that is added to a bright place makes it white at most. In a layer, the place below is unknown. So
    /// what covers the light has to wait for the next layer, or its soft edges would be too bright.</summary>
    bool CoversLight(int piece) => pieces[piece - 1].Batch.Adds && !pieces[piece].Batch.Adds;

    bool HidesAll(int piece) => piece == 0 && HidesAll(pieces[piece].Picture, pieces[piece].Batch);

    void DrawPieces(in Context context, int start, int end, ref FrameCost cost)
    {
        while (start < end)
        {
            var picture = pieces[start].Picture;
            var from = pieces[start].Index;
            var to = from;
            for (; start < end && pieces[start].Picture == picture; start++)
                to++;
            DrawBatches(context, picture, from, to, ref cost);
        }
    }

    Layer LayerOf(in Context context, int start, int end, ref FrameCost cost)
    {
        var changed = 0L;
        for (var i = start; i < end; i++)
            changed = Math.Max(changed, pieces[i].Since);
        var first = pieces[start];
        var layer = layers.Find(layer =>
            layer.First.Picture == first.Picture
            && layer.First.Index == first.Index
            && layer.Count == end - start
            && layer.PaintedAt >= changed
        );
        if (layer == null)
        {
            layers.Add(layer = new Layer(first, end - start, HidesAll(start), frame));
            Cover(layer, start, end, context.Screen!.Value);
            if (layer.Surface != null)
                Paint(context, layer, start, end, ref cost);
        }
        layer.LastUsed = frame;
        return layer;
    }

    /// <summary>Finds out which part of the window the pieces of a layer fill, and whether it is worth its memory.</summary>
    void Cover(Layer layer, int start, int end, Vector2 size)
    {
        var columns = ((int)size.X + CellSize - 1) / CellSize;
        var rows = ((int)size.Y + CellSize - 1) / CellSize;
        var isFilled = new bool[rows, columns];
        var painted = 0f;
        for (var i = start; i < end; i++)
        {
            var picture = pieces[i].Picture;
            var batch = pieces[i].Batch;
            for (var quad = 0; quad < batch.Count; quad++)
            {
                var (low, high) = BoundsOf(picture, picture.Vertices.Slice((batch.First + quad) * 4, 4), size);
                if (low.X >= high.X || low.Y >= high.Y)
                    continue;
                painted += (high.X - low.X) * (high.Y - low.Y);
                for (var row = (int)low.Y / CellSize; row < rows && row * CellSize < high.Y; row++)
                for (var column = (int)low.X / CellSize; column < columns && column * CellSize < high.X; column++)
                    isFilled[row, column] = true;
            }
        }
        if (painted < size.X * size.Y * WorthPainting)
            return;

        for (var row = 0; row < rows; row++)
        for (var column = 0; column < columns; column++)
        {
            if (!isFilled[row, column])
                continue;
            var from = column;
            while (column < columns && isFilled[row, column])
                column++;
            AddPart(
                new PixelArea(
                    from * CellSize,
                    row * CellSize,
                    Math.Min(column * CellSize, (int)size.X),
                    Math.Min((row + 1) * CellSize, (int)size.Y)
                )
            );
        }
        layer.Surface = new Surface(layer.Area.Width, layer.Area.Height, withDepth: false);

        // Rows that are filled alike share a rectangle.
        void AddPart(PixelArea part)
        {
            layer.Area = layer.Area.Union(part);
            var below = layer.Parts.FindIndex(other =>
                other.Left == part.Left && other.Right == part.Right && other.Top == part.Bottom
            );
            if (below < 0)
                layer.Parts.Add(part);
            else
                layer.Parts[below] = layer.Parts[below] with { Top = part.Top };
        }
    }

    static (Vector2 Low, Vector2 High) BoundsOf(CanvasPicture picture, ReadOnlySpan<FlatVertex> corners, Vector2 size)
    {
        var low = size;
        var high = Vector2.Zero;
        foreach (ref readonly var corner in corners)
        {
            var pixel = (Vector2.Transform(corner.Position, picture.Matrix) + Vector2.One) / 2 * size;
            low = Vector2.Min(low, pixel);
            high = Vector2.Max(high, pixel);
        }
        return (Vector2.Max(low, Vector2.Zero), Vector2.Min(high, size));
    }

    void Paint(in Context context, Layer layer, int start, int end, ref FrameCost cost)
    {
        var size = context.Screen!.Value;
        layer.Surface!.BindColorOnly();
        Gl.ClearColor(0, 0, 0, 0);
        Gl.Clear(Gl.ColorBit);
        // Pixels lie as in the window, so that everything looks the same in both.
        Gl.Viewport(-layer.Area.Left, -layer.Area.Bottom, (int)size.X, (int)size.Y);
        paintsLayer = true;
        DrawPieces(context, start, end, ref cost);
        paintsLayer = false;
        Gl.BindFramebuffer(Gl.Framebuffer, 0);
        Gl.Viewport(0, 0, (int)size.X, (int)size.Y);
    }

    void Show(Layer layer, ref FrameCost cost)
    {
        layerProgram ??= new ShaderProgram("Layer");
        layerProgram.Use().Set("_Picture", 0).Set("_Corner", new Vector4(layer.Area.Left, layer.Area.Bottom, 0, 0));
        if (layer.HidesAll)
            Gl.Disable(Gl.Blend);
        Gl.BlendFunc(Gl.One, Gl.OneMinusSourceAlpha);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, layer.Surface!.Color);
        Gl.BindVertexArray(emptyArray);
        foreach (var part in layer.Parts)
        {
            part.Limit();
            Gl.DrawArrays(Gl.Triangles, 0, 3);
            cost.Draws++;
        }
        Gl.Disable(Gl.ScissorTest);
        Gl.Enable(Gl.Blend);
    }

    void DropLayers(Predicate<Layer> which)
    {
        for (var i = layers.Count - 1; i >= 0; i--)
        {
            if (!which(layers[i]))
                continue;
            layers[i].Surface?.Dispose();
            layers.RemoveAt(i);
        }
    }
}
