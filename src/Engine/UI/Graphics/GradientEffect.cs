using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>The direction of a gradient: from left to right, from top to bottom, from the upper left corner to the
/// lower right, or from the middle to the sides.</summary>
public enum GradientKind
{
    Across,
    Down,
    Diagonal,
    Radial,
}

/// <summary>Colours the graphic on its object by a gradient over the whole rectangle. Only the corners of quads have
/// colours, so quads are cut wherever the gradient bends.</summary>
public class GradientEffect : SceneBehaviour, IMeshEffect
{
    /// <summary>Number of cuts over the whole rectangle for gradients that don't bend along its sides.</summary>
    const int Fine = 24;

    readonly List<FlatVertex> whole = [];
    readonly List<float> across = [],
        up = [];
    Gradient gradient = Gradient.Between(Color.White, Color.White);
    GradientKind kind = GradientKind.Down;

    public Gradient Gradient
    {
        get => gradient;
        set => Set(ref gradient, value);
    }
    public GradientKind Kind
    {
        get => kind;
        set => Set(ref kind, value);
    }

    /// <summary>Colours the graphic anew. Call it after the gradient itself was changed.</summary>
    public void Apply() => Object?.Get<Graphic>()?.SetVerticesDirty();

    protected internal override void OnEnabled() => Apply();

    protected internal override void OnDisabled() => Apply();

    void Set<T>(ref T field, T value)
    {
        field = value;
        Apply();
    }

    void IMeshEffect.Change(FlatMesh mesh, Rect rect)
    {
        whole.Clear();
        whole.AddRange(mesh.Vertices);
        var texture = mesh.Texture;
        mesh.Clear();
        mesh.Texture = texture;
        rect = rect with { Size = Vector2.Max(rect.Size, new Vector2(0.01f)) };
        for (var first = 0; first < whole.Count; first += 4)
        {
            var from = (whole[first].Position - rect.Min) / rect.Size;
            var to = (whole[first + 2].Position - rect.Min) / rect.Size;
            Cuts(across, from.X, to.X, GradientKind.Across);
            Cuts(up, 1 - from.Y, 1 - to.Y, GradientKind.Down);
            for (var y = 1; y < up.Count; y++)
            for (var x = 1; x < across.Count; x++)
                Cell(mesh.Quad(), first, new Vector2(across[x - 1], up[y - 1]), new Vector2(across[x], up[y]), rect);
        }
    }

    /// <summary>Finds where to cut a quad that spans <paramref name="from"/> to <paramref name="to"/> of the rectangle.
    /// The cuts are shares of the quad, and include its ends.</summary>
    void Cuts(List<float> cuts, float from, float to, GradientKind axis)
    {
        cuts.Clear();
        var isStraight =
            gradient
            is { Mode: GradientMode.Blend, Space: ColorSpace.Screen, Colors: [{ Time: <= 0 }, { Time: >= 1 }] }
                and { Alphas: null or [_] or [{ Time: <= 0 }, { Time: >= 1 }] };
        if (kind == axis)
        {
            foreach (var key in gradient.Colors)
                Add(key.Time);
            foreach (var key in gradient.Alphas ?? [])
                Add(key.Time);
        }
        var bendsEverywhere =
            kind == GradientKind.Radial
            || kind == GradientKind.Diagonal && !isStraight
            || kind == axis && gradient.Space == ColorSpace.Linear;
        if (bendsEverywhere)
            for (var i = 0; i <= Fine; i++)
                Add((float)i / Fine);
        cuts.Add(0);
        cuts.Add(1);
        cuts.Sort();

        void Add(float at)
        {
            if ((at - from) / (to - from) is > 0.001f and < 0.999f and var share && !cuts.Contains(share))
                cuts.Add(share);
        }
    }

    void Cell(Span<FlatVertex> quad, int first, Vector2 from, Vector2 to, Rect rect)
    {
        for (var i = 0; i < 4; i++)
        {
            var corner = new Vector2(i > 1 ? to.X : from.X, i is 1 or 2 ? to.Y : from.Y);
            quad[i] = Between(
                Between(whole[first], whole[first + 1], corner.Y),
                Between(whole[first + 3], whole[first + 2], corner.Y),
                corner.X
            );
        }
        var middle = (quad[0].Position + quad[2].Position) / 2;
        foreach (ref var vertex in quad)
        {
            // The colour is taken slightly within the cell, so that a step of the gradient at its edge stays sharp.
            var position = (Vector2.Lerp(vertex.Position, middle, 0.001f) - rect.Min) / rect.Size;
            var time = kind switch
            {
                GradientKind.Across => position.X,
                GradientKind.Down => 1 - position.Y,
                GradientKind.Diagonal => (position.X + 1 - position.Y) / 2,
                _ => (position - new Vector2(0.5f)).Length() * 2,
            };
            vertex.Color = ((Color)((Vector4)Color.Unpack(vertex.Color) * gradient.At(Math.Clamp(time, 0, 1)))).Packed;
        }
    }

    static FlatVertex Between(in FlatVertex a, in FlatVertex b, float share) =>
        a with
        {
            Position = Vector2.Lerp(a.Position, b.Position, share),
            Uv = Vector2.Lerp(a.Uv, b.Uv, share),
            Inside = Vector2.Lerp(a.Inside, b.Inside, share),
            Color = Color.Lerp(Color.Unpack(a.Color), Color.Unpack(b.Color), share).Packed,
        };
}
