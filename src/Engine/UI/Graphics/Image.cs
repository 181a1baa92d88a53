/*
 * Turns sprites and textures into the textured quads of a graphic. Setters mark the quads as
 * stale, and the base class then calls Fill again. Image looks up the texture and the area its
 * sprite covers there, may narrow the rectangle to the sprite's proportions, and passes both to
 * the method for its kind; RawImage uses its texture directly. Rectangles count upwards from the
 * bottom but sources downwards from the top, which is why heights are turned round with 1 - y
 * throughout.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.UI;

public enum ImageKind
{
    Simple,
    Sliced,
    Tiled,
    Filled,
}

public enum FillWay
{
    LeftToRight,
    RightToLeft,
    BottomToTop,
    TopToBottom,
    Clockwise,
    CounterClockwise,
}

/// <summary>Shows a sprite: stretched, with borders that keep their size, tiled, or partly filled.</summary>
public class Image : Graphic, ILayoutElement
{
    Sprite? sprite;
    ImageKind kind;
    FillWay fillWay;
    float fillAmount = 1,
        borderScale = 1;
    bool keepsAspect,
        usesSpriteMesh;

    public Sprite? Sprite
    {
        get => sprite;
        // The sprite's size is also the preferred size, so a new sprite requests a layout pass,
        // while the other setters only have the quads made anew.
        set => ChangeLayout(ref sprite, value);
    }
    public ImageKind Kind
    {
        get => kind;
        set => Change(ref kind, value);
    }
    public FillWay FillWay
    {
        get => fillWay;
        set => Change(ref fillWay, value);
    }
    public float FillAmount
    {
        get => fillAmount;
        // The value is limited before it is compared, so setting 1.5 on a full image changes
        // nothing.
        set => Change(ref fillAmount, Math.Clamp(value, 0, 1));
    }
    public bool KeepsAspect
    {
        get => keepsAspect;
        set => Change(ref keepsAspect, value);
    }

    /// <summary>Draws only the parts where the sprite is visible (<see cref="Rendering.Sprite.Mesh"/>). That is cheaper
    /// for large sprites with much empty space.</summary>
    public bool UsesSpriteMesh
    {
        get => usesSpriteMesh;
        set => Change(ref usesSpriteMesh, value);
    }

    /// <summary>Scale of the borders of a sliced sprite, or of the tiles of a tiled one.</summary>
    public float BorderScale
    {
        get => borderScale;
        set => Change(ref borderScale, value);
    }

    public void SetNativeSize()
    {
        if (sprite is not { } shown)
            return;
        Rect.AnchorMax = Rect.AnchorMin;
        Rect.SizeDelta = shown.Size;
    }

    float ILayoutElement.Min(int axis) => 0;

    /// <summary>
    /// Axis 0 is the width and 1 the height. Without a sprite it is 0, and BorderScale has no
    /// influence.
    /// </summary>
    float ILayoutElement.Preferred(int axis) => sprite?.Size[axis] ?? 0;

    protected override void Fill(FlatMesh mesh, Rect rect)
    {
        if (sprite is not { } shown)
            return;
        // The sprite may lie in the shared atlas, so the source is a share of the texture returned
        // with it and fits no other.
        var (texture, source) = UserInterface.Of(Stage.Picture).Sprites.Find(shown);
        mesh.Texture = texture;
        // A sprite of 100 by 50 in a rectangle of 200 by 200 is scaled by min(2, 4) = 2 to 200 by
        // 100, and moved up by 50 to stay centred. The check on the size prevents a division by
        // zero.
        if (keepsAspect && shown.Size is { X: > 0, Y: > 0 })
        {
            var size = shown.Size * MathF.Min(rect.Size.X / shown.Size.X, rect.Size.Y / shown.Size.Y);
            rect = new Rect(rect.Min + (rect.Size - size) / 2, size);
        }
        switch (kind)
        {
            case ImageKind.Simple when usesSpriteMesh:
                // A band holds left, top, right and bottom as shares of the sprite. The band 0, 0,
                // 1, 0.5 thus fills the upper half of the rectangle.
                foreach (var band in shown.Mesh)
                    mesh.Picture(
                        new Rect(
                            rect.Min + rect.Size * new Vector2(band.X, 1 - band.W),
                            rect.Size * new Vector2(band.Z - band.X, band.W - band.Y)
                        ),
                        Part(source, band.X, band.Y, band.Z, band.W),
                        Color
                    );
                break;
            case ImageKind.Sliced:
                Slice(mesh, rect, shown, source);
                break;
            case ImageKind.Tiled:
                Tile(mesh, rect, shown.Size * borderScale, source);
                break;
            // A full image takes the default case, where one quad does instead of the wedges of a
            // pie.
            case ImageKind.Filled when fillAmount < 1:
                FillPart(mesh, rect, source);
                break;
            default:
                mesh.Picture(rect, source, Color);
                break;
        }
    }

    void Slice(FlatMesh mesh, Rect rect, Sprite shown, Vector4 source)
    {
        // Borders are left, bottom, right and top. Two borders of 30 in a width of 40 are scaled
        // by 40 / 60 to 20 each, which leaves no middle column.
        var border = shown.Border * borderScale;
        // Borders that don't fit into the rectangle shrink together.
        border *= MathF.Min(
            1,
            MathF.Min(
                rect.Size.X / MathF.Max(0.01f, border.X + border.Z),
                rect.Size.Y / MathF.Max(0.01f, border.Y + border.W)
            )
        );
        Span<float> x = [0, border.X, rect.Size.X - border.Z, rect.Size.X],
            y = [0, border.Y, rect.Size.Y - border.W, rect.Size.Y];
        // The shares come from the unscaled border, so that BorderScale changes how large a border
        // is drawn but not which pixels it shows. A border of 16 on a sprite 64 wide puts the cuts
        // at 0.25 and 0.75.
        var part = shown.Border / new Vector4(shown.Size, shown.Size.X, shown.Size.Y);
        Span<float> u = [0, part.X, 1 - part.Z, 1],
            v = [1, 1 - part.Y, part.W, 0];
        for (var row = 0; row < 3; row++)
        for (var column = 0; column < 3; column++)
        {
            var size = new Vector2(x[column + 1] - x[column], y[row + 1] - y[row]);
            // Leaves out cells without area, such as those of a border that is 0 or of a middle
            // that has been squeezed away.
            if (size.X <= 0 || size.Y <= 0)
                continue;
            mesh.Picture(
                new Rect(rect.Min + new Vector2(x[column], y[row]), size),
                Part(source, u[column], v[row + 1], u[column + 1], v[row]),
                Color
            );
        }
    }

    void Tile(FlatMesh mesh, Rect rect, Vector2 tile, Vector4 source)
    {
        // A tile size of 0 would keep the loops below from ever advancing, and a tiny one would
        // make a flood of quads.
        if (tile.X < 1 || tile.Y < 1)
            return;
        for (var y = 0f; y < rect.Size.Y; y += tile.Y)
        for (var x = 0f; x < rect.Size.X; x += tile.X)
        {
            // Tiles start at the lower left, and the last ones are cut, not squeezed. Tiles of 40
            // in a width of 100 give 40, 40 and 20, the last showing its left half; one cut in
            // height keeps its lower part.
            var size = Vector2.Min(tile, rect.Size - new Vector2(x, y));
            mesh.Picture(
                new Rect(rect.Min + new Vector2(x, y), size),
                Part(source, 0, 1 - size.Y / tile.Y, size.X / tile.X, 1),
                Color
            );
        }
    }

    void FillPart(FlatMesh mesh, Rect rect, Vector4 source)
    {
        // Both corners are shares of the rectangle counted from the lower left. The same shares
        // crop the source, so the sprite is uncovered rather than stretched: TopToBottom at 0.25
        // has from.Y = 0.75 and shows the top quarter of the source.
        var from = Vector2.Zero;
        var to = Vector2.One;
        switch (fillWay)
        {
            case FillWay.LeftToRight:
                to.X = fillAmount;
                break;
            case FillWay.RightToLeft:
                from.X = 1 - fillAmount;
                break;
            case FillWay.BottomToTop:
                to.Y = fillAmount;
                break;
            case FillWay.TopToBottom:
                from.Y = 1 - fillAmount;
                break;
            default:
                FillTurn(mesh, rect, source);
                return;
        }
        if (fillAmount > 0)
            mesh.Picture(
                new Rect(rect.Min + rect.Size * from, rect.Size * (to - from)),
                Part(source, from.X, 1 - to.Y, to.X, 1 - from.Y),
                Color
            );
    }

    /// <summary>Draws a pie that begins at the top, in wedges that end at the corners and at the middles of the
    /// sides.</summary>
    void FillTurn(FlatMesh mesh, Rect rect, Vector4 source)
    {
        // Each wedge spans at most an eighth of a turn, so its outer edge stays on one straight
        // side. An amount of 0.3 is 108 degrees, drawn as wedges of 45, 45 and 18; an amount of 0
        // draws none.
        var whole = fillAmount * MathF.Tau;
        for (var from = 0f; from < whole; from += MathF.PI / 4)
        {
            var start = rect.Min + rect.Size * Rim(from);
            var end = rect.Min + rect.Size * Rim(MathF.Min(whole, from + MathF.PI / 4));
            foreach (ref var vertex in mesh.Triangle(rect.Center, start, end, Color, FlatKind.Picture))
            {
                // Triangle sets no texture coordinates, so they are derived from where each corner
                // lies in the rectangle.
                var position = (vertex.Position - rect.Min) / rect.Size;
                vertex.Uv = new Vector2(source.X + source.Z * position.X, source.Y + source.W * (1 - position.Y));
            }
        }

        Vector2 Rim(float angle)
        {
            // Dividing by the larger part pushes the direction out to the edge of a square.
            // Clockwise, angle 0 gives (0.5, 1), the middle of the top, and an eighth of a turn
            // gives (1, 1), the corner, whatever the rectangle's proportions.
            var (sin, cos) = MathF.SinCos(fillWay == FillWay.Clockwise ? angle : -angle);
            return new Vector2(0.5f) + new Vector2(sin, cos) / MathF.Max(MathF.Abs(sin), MathF.Abs(cos)) / 2;
        }
    }

    /// <summary>
    /// Converts edges given as shares of the sprite into left, top, width and height within the
    /// texture. It also works for a source with negative height, as textures drawn by a camera
    /// have.
    /// </summary>
    static Vector4 Part(Vector4 source, float left, float top, float right, float bottom) =>
        new(
            source.X + source.Z * left,
            source.Y + source.W * top,
            source.Z * (right - left),
            source.W * (bottom - top)
        );
}

/// <summary>Shows any texture, also one that a camera draws into.</summary>
public class RawImage : Graphic
{
    Texture? texture;
    Vector4 source = new(0, 0, 1, 1);
    float radius;

    public Texture? Texture
    {
        get => texture;
        set => Change(ref texture, value);
    }

    /// <summary>The part of the texture that is shown: left, top, width and height as shares.</summary>
    public Vector4 Source
    {
        get => source;
        set => Change(ref source, value);
    }
    public float Radius
    {
        get => radius;
        set => Change(ref radius, value);
    }

    protected override void Fill(FlatMesh mesh, Rect rect)
    {
        // Without a texture the mesh stays empty.
        if (texture == null)
            return;
        mesh.Texture = texture;
        // Textures that a camera drew into are stored upside down.
        var quad = mesh.Picture(
            rect,
            texture is RenderTexture ? new Vector4(source.X, 1 - source.Y, source.Z, -source.W) : source,
            Color
        );
        // What a camera drew has no rim of its own, and fills the screen: so it does without the costlier shader.
        if (texture is RenderTexture && radius <= 0 && Material == null)
            return;
        foreach (ref var vertex in quad)
        {
            vertex.Inside = vertex.Position - rect.Center;
            // The real half size replaces the huge one that Quad sets, and this is how
            // FlatMesh.Finish recognises that the quad needs a shader for shapes.
            vertex.Half = rect.Size / 2;
            vertex.Radius = radius;
        }
    }
}
