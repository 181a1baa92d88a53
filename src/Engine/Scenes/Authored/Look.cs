using Engine.Rendering;

namespace Engine.Scenes.Authored;

/// <summary>A material as scenes write it.</summary>
public sealed class Look
{
    public Color Color { get; set; } = Color.White;
    public string Shader { get; set; } = Shaders.Toy;

    /// <summary>0 to 1: light of its own.</summary>
    public float Glow { get; set; }

    /// <summary>0 to 1: how much it shines.</summary>
    public float Gloss { get; set; }

    public SurfacePattern Pattern { get; set; }

    /// <summary>The colour in which it lights up, for things that do.</summary>
    public Color? Lit { get; set; }

    public Material ToMaterial(string name)
    {
        var material = new Material(name, Shader) { IsTransparent = Color.A < 1, Color = Color };
        if (Glow > 0)
            material.SetFloat(Shaders.Glow, Glow);
        if (Gloss > 0)
            material.SetFloat(Shaders.Gloss, Gloss);
        if (Pattern != 0)
            material.SetFloat(Shaders.Pattern, (float)Pattern);
        if (Lit is { } lit)
            material.SetColor(Shaders.LitColor, lit);
        return material;
    }
}
