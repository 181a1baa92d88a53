namespace Kestro.UI;

/// <summary>Vertex of a figure. Its position in the sprite is given from 0 to 1, starting at the lower left.</summary>
public readonly record struct FigureVertex(Vector2 Position, Vector2 Uv, Color Color);

/// <summary>Shape of triangles, plain or with a sprite. Call <see cref="Refresh"/> after changing its
/// properties.</summary>
public abstract class UIFigure : Graphic
{
    readonly List<FigureVertex> _vertices = [];

    public Sprite? Sprite { get; set; }

    /// <summary>Whether all triangles share the first vertex; otherwise they form a strip.</summary>
    protected virtual bool IsFan => false;

    public void Refresh() => SetVerticesDirty();

    protected abstract void Trace(List<FigureVertex> vertices, Rect rect);

    protected sealed override void Fill(FlatMesh mesh, Rect rect)
    {
        _vertices.Clear();
        Trace(_vertices, rect);
        mesh.Texture = Sprite?.Texture;
        for (var i = 2; i < _vertices.Count; i++)
        {
            var quad = mesh.Quad(default, Color, Sprite == null ? FlatKind.Shape : FlatKind.Picture);
            for (var corner = 0; corner < 4; corner++)
            {
                var vertex = _vertices[corner == 0 && IsFan ? 0 : Math.Min(i - 2 + corner, i)];
                quad[corner].Position = vertex.Position;
                quad[corner].Uv = vertex.Uv with { Y = 1 - vertex.Uv.Y };
                quad[corner].Color = vertex.Color.Packed;
            }
        }
    }
}
