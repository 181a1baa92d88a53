using System.Numerics;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

public enum GradientMode { Blend, Steps }
public enum GradientKind { Across, Down, Diagonal, Radial }

/// <summary>Colours and opacities along a way from 0 to 1. Keys stand in order.</summary>
public sealed record Gradient(Gradient.ColorKey[] Colors, Gradient.AlphaKey[]? Alphas = null, GradientMode Mode = GradientMode.Blend)
{
    public readonly record struct ColorKey(Color Color, float Time);
    public readonly record struct AlphaKey(float Alpha, float Time);

    public static Gradient Between(Color from, Color to) => new([new(from, 0), new(to, 1)]);

    public Color At(float time)
    {
        var color = Color.White;
        for (var i = 0; i < Colors.Length; i++)
        {
            if (Colors[i].Time < time && i < Colors.Length - 1) continue;
            color = i == 0 || Mode == GradientMode.Steps ? Colors[i].Color
                : Color.Lerp(Colors[i - 1].Color, Colors[i].Color, Share(Colors[i - 1].Time, Colors[i].Time, time));
            break;
        }
        return Alphas == null ? color : color.WithAlpha(AlphaAt(time));
    }

    float AlphaAt(float time)
    {
        for (var i = 0; i < Alphas!.Length; i++)
            if (Alphas[i].Time >= time || i == Alphas.Length - 1)
                return i == 0 || Mode == GradientMode.Steps ? Alphas[i].Alpha
                    : float.Lerp(Alphas[i - 1].Alpha, Alphas[i].Alpha, Share(Alphas[i - 1].Time, Alphas[i].Time, time));
        return 1;
    }

    static float Share(float from, float to, float at) => to <= from ? 1 : Math.Clamp((at - from) / (to - from), 0, 1);
}

/// <summary>Colours the graphic on its object by a gradient over the whole rectangle.</summary>
public class GradientEffect : SceneBehaviour, IMeshEffect
{
    const int Strips = 12;

    Gradient gradient = Gradient.Between(Color.White, Color.White);
    GradientKind kind = GradientKind.Down;

    public Gradient Gradient { get => gradient; set => (gradient, _) = (value, Apply()); }
    public GradientKind Kind { get => kind; set => (kind, _) = (value, Apply()); }

    /// <summary>Colours anew, after the gradient was changed from outside.</summary>
    public bool Apply()
    {
        Object?.Get<Graphic>()?.SetVerticesDirty();
        return true;
    }

    protected internal override void OnEnabled() => Apply();
    protected internal override void OnDisabled() => Apply();

    void IMeshEffect.Change(FlatMesh mesh, Rect rect)
    {
        // Between more than two colours, large quads are cut into strips.
        if (gradient.Colors.Length > 2 || kind == GradientKind.Radial) Cut(mesh, rect);
        foreach (ref var vertex in mesh.Vertices)
        {
            var at = (vertex.Position - rect.Min) / Vector2.Max(rect.Size, new Vector2(0.01f));
            var time = kind switch
            {
                GradientKind.Across => at.X,
                GradientKind.Down => 1 - at.Y,
                GradientKind.Diagonal => (at.X + 1 - at.Y) / 2,
                _ => (at - new Vector2(0.5f)).Length() * 2,
            };
            vertex.Color = ((Color)((Vector4)Color.Unpack(vertex.Color) * gradient.At(Math.Clamp(time, 0, 1)))).Packed;
        }
    }

    void Cut(FlatMesh mesh, Rect rect)
    {
        for (var quad = mesh.Count / 4 - 1; quad >= 0; quad--)
        {
            var whole = mesh.Vertices.Slice(quad * 4, 4).ToArray();
            var size = whole[2].Position - whole[0].Position;
            if (MathF.Max(size.X / rect.Size.X, size.Y / rect.Size.Y) < 0.3f) continue;
            var across = kind == GradientKind.Across;
            for (var i = 0; i < Strips; i++)
            {
                var strip = i == 0 ? mesh.Vertices.Slice(quad * 4, 4) : mesh.Quad();
                var (from, to) = ((float)i / Strips, (i + 1f) / Strips);
                for (var corner = 0; corner < 4; corner++)
                {
                    var (x, y) = (corner > 1 ? 1f : 0, corner is 1 or 2 ? 1f : 0);
                    if (across) x = x > 0 ? to : from;
                    else y = y > 0 ? to : from;
                    strip[corner] = whole[0];
                    strip[corner].Position = whole[0].Position + size * new Vector2(x, y);
                    strip[corner].Inside = whole[0].Inside + (whole[2].Inside - whole[0].Inside) * new Vector2(x, y);
                    strip[corner].Uv = whole[0].Uv + (whole[2].Uv - whole[0].Uv) * new Vector2(x, y);
                }
            }
        }
    }
}
