/*
 * Turns overlay items into quads and draws them blended, in the order given. Draw picks a texture
 * for each item and lets AddBox or AddText append corners to a shared array. Flush uploads and
 * draws that array when the texture changes and once more at the end, so waiting corners belong to
 * the texture held in the field. Construction already calls OpenGL, so Gl.Load must have run.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Desktop.Drawing;

/// <summary>Draws an <see cref="Overlay"/>. Neighbours with the same texture are drawn in one call.</summary>
sealed unsafe class FlatRenderer
{
    /// <summary>
    /// The constructor repeats this layout as byte offsets (0, 8, 16, 20, 24, 40), so a field that
    /// is moved or added must be changed there too.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Corner
    {
        public Vector2 Position,
            Uv;
        public uint Color,
            Border;
        public Vector4 Form,
            Kind;
    }

    readonly GpuCache cache;
    readonly ShaderProgram program = new("Flat");
    readonly uint array = Gl.Make(Gl.GenVertexArrays),
        buffer = Gl.Make(Gl.GenBuffers),
        indices = Gl.Make(Gl.GenBuffers);
    GlyphAtlas? letters;
    Corner[] corners = new Corner[1024];
    /// <summary>
    /// Counts corners, four to a quad; quadsHeld counts the quads that the index buffer covers.
    /// </summary>
    int count,
        quadsHeld;
    uint texture;

    readonly string[] fontFiles;

    /// <param name="fontFiles">Fonts for plain text. Letters that they lack are taken from the fonts of the
    /// system.</param>
    public FlatRenderer(GpuCache cache, string[] fontFiles)
    {
        this.cache = cache;
        this.fontFiles = fontFiles;
        // The vertex array remembers the index buffer and, for each attribute, the buffer bound at
        // the time of the call, so these bindings come first.
        Gl.BindVertexArray(array);
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        Gl.BindBuffer(Gl.ElementBuffer, indices);
        for (var i = 0u; i < 6; i++)
            Gl.EnableVertexAttribArray(i);
        Gl.VertexAttribPointer(0, 2, Gl.Float, 0, sizeof(Corner), 0);
        Gl.VertexAttribPointer(1, 2, Gl.Float, 0, sizeof(Corner), 8);
        Gl.VertexAttribPointer(2, 4, Gl.UnsignedByte, 1, sizeof(Corner), 16);
        Gl.VertexAttribPointer(3, 4, Gl.UnsignedByte, 1, sizeof(Corner), 20);
        Gl.VertexAttribPointer(4, 4, Gl.Float, 0, sizeof(Corner), 24);
        Gl.VertexAttribPointer(5, 4, Gl.Float, 0, sizeof(Corner), 40);
    }

    public void Draw(Overlay overlay, ref FrameCost cost)
    {
        if (overlay.Count == 0)
            return;
        Gl.Disable(Gl.DepthTest);
        Gl.Disable(Gl.CullFace);
        Gl.Enable(Gl.Blend);
        // Alpha has its own factors so that coverage adds up: half-clear paint on an empty target
        // stores 0.5, where the colour factors would store 0.25.
        Gl.BlendFuncSeparate(Gl.SourceAlpha, Gl.OneMinusSourceAlpha, Gl.One, Gl.OneMinusSourceAlpha);
        // Scales points to the range of 2 that clip space spans: at a width of 800, 400 points
        // become 1.
        program.Use().Set("_Screen", new Vector4(2 / overlay.Size.X, 2 / overlay.Size.Y, 0, 0)).Set("_MainTex", 0);
        foreach (ref readonly var item in overlay.Items)
        {
            if (item.Text != null)
                letters ??= new GlyphAtlas(fontFiles);
            // A plain box takes over the current texture and so doesn't break the batch.
            var wanted =
                item.Text != null ? letters!.Texture
                : item.Texture != null ? cache[item.Texture].Id
                : texture;
            // Must come before the field changes, because the waiting corners still need the old
            // texture.
            if (wanted != texture)
                Flush(ref cost);
            texture = wanted;
            if (item.Text != null)
                AddText(item);
            else
                AddBox(item);
        }
        Flush(ref cost);
        // Culling and blending are set for what is drawn next; the depth test stays off.
        Gl.Enable(Gl.CullFace);
        Gl.Disable(Gl.Blend);
    }

    void AddBox(in Overlay.Item item)
    {
        var half = item.Size / 2;
        var middle = item.Position + half;
        var (sin, cos) = MathF.SinCos(item.Angle);
        // Holds start and extent. The flip below turns (0, 0.1, 1, 0.3) into (0, 0.9, 1, -0.3),
        // read from 0.9 back to 0.6.
        var source = item.Source;
        // The picture of a RenderTexture is stored upside down.
        if (item.Texture is RenderTexture)
            source = new Vector4(source.X, 1 - source.Y, source.Z, -source.W);
        // A larger radius than half the shorter side would make the rounded corners overlap.
        var radius = MathF.Min(item.Radius, MathF.Min(half.X, half.Y));
        var kind = new Vector4(item.Texture != null ? 1 : 0, radius, item.Border, 0);
        Reserve();
        for (var i = 0; i < 4; i++)
        {
            var corner = new Vector2(i is 1 or 2 ? 1 : -1, i > 1 ? 1 : -1);
            // The quad reaches half a point past the box on each side, and Form keeps the place
            // before turning along with the true half size.
            var soft = half + new Vector2(0.5f);
            var at = corner * soft;
            corners[count++] = new Corner
            {
                Position = middle + new Vector2(at.X * cos - at.Y * sin, at.X * sin + at.Y * cos),
                Uv = new Vector2(source.X + source.Z * (corner.X + 1) / 2, source.Y + source.W * (corner.Y + 1) / 2),
                Color = item.Color.Packed,
                Border = item.BorderColor.Packed,
                Form = new Vector4(at, half.X, half.Y),
                Kind = kind,
            };
        }
    }

    /// <summary>
    /// Draws one line with the pen on the baseline, one ascent below the item's position. The
    /// factors 44 and 18 are the atlas's Em and twice its Spread: a border of 2 at text size 22
    /// gives 0.22. The cap stays below 0.5, the stored value of the outline.
    /// </summary>
    void AddText(in Overlay.Item item)
    {
        var width = item.Align == TextAlign.Left ? 0 : letters!.Measure(item.Text!, item.TextSize);
        var pen =
            item.Position
            + new Vector2(item.Align == TextAlign.Center ? -width / 2 : -width, letters!.Ascent * item.TextSize);
        // The border is given in points; the atlas measures it as a part of its spread.
        var border = MathF.Min(0.48f, item.Border / item.TextSize * 44 / 18);
        foreach (var rune in item.Text!.EnumerateRunes())
        {
            var glyph = letters[rune.Value];
            // Spaces, and letters that the full atlas left out, have no size; they only move the
            // pen.
            if (glyph.Size.X > 0)
            {
                Reserve();
                for (var i = 0; i < 4; i++)
                {
                    var corner = new Vector2(i is 1 or 2 ? 1 : 0, i > 1 ? 1 : 0);
                    corners[count++] = new Corner
                    {
                        Position = pen + (glyph.Offset + glyph.Size * corner) * item.TextSize,
                        Uv = new Vector2(
                            glyph.Source.X + glyph.Source.Z * corner.X,
                            glyph.Source.Y + glyph.Source.W * corner.Y
                        ),
                        Color = item.Color.Packed,
                        Border = item.BorderColor.Packed,
                        Kind = new Vector4(2, 0, border, 0),
                    };
                }
            }
            pen.X += glyph.Advance * item.TextSize;
        }
    }

    void Reserve()
    {
        // One doubling is enough, as the array starts at 1024 and a quad adds 4.
        if (count + 4 > corners.Length)
            Array.Resize(ref corners, corners.Length * 2);
    }

    void Flush(ref FrameCost cost)
    {
        if (count == 0)
            return;
        Gl.ActiveTexture(Gl.Texture0);
        // Bound anew here because painting a new letter binds the atlas in the middle of a batch.
        Gl.BindTexture(Gl.Texture2D, texture);
        Gl.BindVertexArray(array);
        Gl.BindBuffer(Gl.ArrayBuffer, buffer);
        Gl.Fill<Corner>(Gl.ArrayBuffer, corners.AsSpan(0, count), Gl.StreamDraw);
        // Indices are the same for each batch, so they are refilled only when too few, for twice
        // the need: 40 corners are 10 quads, and 20 are stored.
        if (count / 4 > quadsHeld)
            Gl.Fill<int>(Gl.ElementBuffer, Renderer.QuadIndices(quadsHeld = count / 2), Gl.StaticDraw);
        Gl.DrawElements(Gl.Triangles, count / 4 * 6, Gl.UnsignedInt, 0);
        cost.Draws++;
        count = 0;
    }
}
