using System.Numerics;

namespace Engine.Rendering;

/// <summary>The main light, which casts shadows, and the soft light from above and below.</summary>
public sealed class Sun
{
    /// <summary>The direction in which the light shines.</summary>
    public Vector3 Direction = Vector3.Normalize(new Vector3(0.45f, -1, 0.55f));
    public Color Color = Color.Hex("#fff3d6");
    public float Strength = 0.78f;
    public Color Shade = Color.Hex("#b9bcff");
    public Color FromAbove = Color.Hex("#bfe3ff"),
        FromBelow = Color.Hex("#ffe0c4");
    public float Ambient = 0.95f;
    public bool CastsShadows = true;

    /// <summary>Shadows are drawn up to this distance from the camera, in metres.</summary>
    public float ShadowDistance = 45;
}

/// <summary>A small lamp that shines in all directions.</summary>
public sealed class PointLight
{
    public Vector3 Position;
    public Color Color = Color.White;
    public float Range = 6,
        Strength = 1;
}

public sealed class Fog
{
    public bool Enabled = true;
    public Color Color = Color.Hex("#bfe6ff");
    public float Start = 50,
        End = 260;
}

/// <summary>The sky: a gradient with soft clouds, drawn behind everything.</summary>
public sealed class Sky
{
    public Color Top = Color.Hex("#2e93f7"),
        Horizon = Color.Hex("#c9efff"),
        Ground = Color.Hex("#8fd0f5");
    public Color Clouds = Color.Hex("#ffffff");
    public float CloudAmount = 1,
        CloudSpeed = 1;
}
