using Engine.Rendering;

namespace Engine.Scenes.Authored;

/// <summary>A material as it is written in scene files.</summary>
public sealed class Look
{
    public Color Color { get; set; } = Color.White;
    public string Shader { get; set; } = Shaders.Toy;

    /// <summary>How much the surface shines by itself, from 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>How strongly the surface reflects light, from 0 to 1.</summary>
    public float Gloss { get; set; }

    public SurfacePattern Pattern { get; set; }

    /// <summary>The colour in which the object lights up, if it can.</summary>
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
