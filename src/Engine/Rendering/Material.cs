using System.Numerics;

namespace Engine.Rendering;

/// <summary>A named input of a shader, such as "_Color". Names become small numbers once, so looking up costs nothing.</summary>
public readonly struct ShaderProperty : IEquatable<ShaderProperty>
{
    static readonly Dictionary<string, int> Ids = [];
    static readonly List<string> Names = [];

    public readonly int Id;

    public ShaderProperty(string name)
    {
        lock (Names)
        {
            if (Ids.TryGetValue(name, out Id))
                return;
            Ids[name] = Id = Names.Count;
            Names.Add(name);
        }
    }

    public string Name => Names[Id];

    public static string NameOf(int id) => Names[id];

    public static implicit operator ShaderProperty(string name) => new(name);

    public bool Equals(ShaderProperty other) => Id == other.Id;

    public override bool Equals(object? other) => other is ShaderProperty property && Equals(property);

    public override int GetHashCode() => Id;

    public override string ToString() => Name;
}

/// <summary>Values for shader properties; a float is kept as the first of four. Few enough that walking them beats a map.</summary>
public sealed class PropertyBlock
{
    (ShaderProperty property, Vector4 value)[] items = [];

    public int Count { get; private set; }
    public int Version { get; private set; }
    public ReadOnlySpan<(ShaderProperty property, Vector4 value)> Items => items.AsSpan(0, Count);

    public void Set(ShaderProperty property, Vector4 value)
    {
        for (var i = 0; i < Count; i++)
        {
            if (items[i].property.Id != property.Id)
                continue;
            if (items[i].value == value)
                return;
            items[i].value = value;
            Version++;
            return;
        }
        if (Count == items.Length)
            Array.Resize(ref items, Math.Max(4, Count * 2));
        items[Count++] = (property, value);
        Version++;
    }

    public void Set(ShaderProperty property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public bool TryGet(ShaderProperty property, out Vector4 value)
    {
        foreach (ref readonly var item in Items)
        {
            if (item.property.Id != property.Id)
                continue;
            value = item.value;
            return true;
        }
        value = default;
        return false;
    }

    public void CopyFrom(PropertyBlock other)
    {
        items = other.Items.ToArray();
        Count = items.Length;
        Version++;
    }

    public void Clear()
    {
        Count = 0;
        Version++;
    }
}

/// <summary>How a surface looks: a shader by name and the values of its properties. The shaders and what they read are
/// listed in <see cref="Shaders"/>.</summary>
public sealed class Material(string name, string shader = Shaders.Toy)
{
    readonly Dictionary<int, Texture> textures = [];
    readonly Dictionary<ShaderProperty, Vector4[]> arrays = [];

    public string Name { get; set; } = name;
    public string Shader { get; set; } = shader;
    public PropertyBlock Properties { get; } = new();
    public IReadOnlyDictionary<int, Texture> Textures => textures;
    public IReadOnlyDictionary<ShaderProperty, Vector4[]> Arrays => arrays;

    /// <summary>Seen through: drawn after all solid things, from far to near.</summary>
    public bool IsTransparent { get; init; }
    public bool IsDoubleSided { get; init; }

    public Color Color
    {
        get => GetColor(Shaders.Color);
        set => SetColor(Shaders.Color, value);
    }

    public void SetFloat(ShaderProperty property, float value) => Properties.Set(property, value);

    public void SetColor(ShaderProperty property, Color value) => Properties.Set(property, value);

    public void SetVector(ShaderProperty property, Vector4 value) => Properties.Set(property, value);

    public void SetTexture(ShaderProperty property, Texture? texture)
    {
        if (texture == null)
            textures.Remove(property.Id);
        else
            textures[property.Id] = texture;
    }

    /// <summary>Up to 16 numbers.</summary>
    public void SetFloats(ShaderProperty property, ReadOnlySpan<float> values)
    {
        if (!arrays.TryGetValue(property, out var held))
            arrays[property] = held = new Vector4[4];
        for (var i = 0; i < Math.Min(16, values.Length); i++)
            held[i / 4][i % 4] = values[i];
    }

    /// <summary>Moves a texture over the surface, in shares of it.</summary>
    public void SetTextureOffset(ShaderProperty property, Vector2 offset) =>
        SetVector($"{property}_Offset", new Vector4(offset, 0, 0));

    /// <summary>A keyword is a property that is 1 or 0.</summary>
    public void SetKeyword(ShaderProperty keyword, bool on) => SetFloat(keyword, on ? 1 : 0);

    public bool IsOn(ShaderProperty keyword) => GetFloat(keyword) > 0;

    public bool Has(ShaderProperty property) =>
        Properties.TryGet(property, out _) || textures.ContainsKey(property.Id) || arrays.ContainsKey(property);

    public float GetFloat(ShaderProperty property) => Properties.TryGet(property, out var value) ? value.X : 0;

    public Color GetColor(ShaderProperty property) => Properties.TryGet(property, out var value) ? value : Color.White;

    public Texture? GetTexture(ShaderProperty property) => textures.GetValueOrDefault(property.Id);

    public Material Copy(string? name = null)
    {
        var copy = new Material(name ?? Name, Shader) { IsTransparent = IsTransparent, IsDoubleSided = IsDoubleSided };
        copy.Properties.CopyFrom(Properties);
        foreach (var (property, texture) in textures)
            copy.textures[property] = texture;
        foreach (var (property, values) in arrays)
            copy.arrays[property] = [.. values];
        return copy;
    }

    public override string ToString() => $"{Name} ({Shader})";
}

/// <summary>The shaders that there are, and the properties they read. Any of them can be set for a material and, over
/// that, for a single object.</summary>
public static class Shaders
{
    /// <summary>Two-step toy shading with shadow, rim and fog: everything solid.</summary>
    public const string Toy = "Toy";

    /// <summary>The same with a dark outline, hit flash, rim colour, skin and hair colour: heroes and what they hold.</summary>
    public const string Hero = "Hero";

    /// <summary>A hero under a wet coat in which the sky shows.</summary>
    public const string Glazed = "Glazed";

    /// <summary>A hero with a light of its own that runs up the body.</summary>
    public const string Glowing = "Glowing";

    /// <summary>Its plain colour, without light.</summary>
    public const string Unlit = "Unlit";

    /// <summary>Moving water or slime.</summary>
    public const string Liquid = "Liquid";

    /// <summary>Menus: a strip of light that runs across; _Gleam_Position from 0 to 1, _Gleam_Width, _Gleam_Strength.</summary>
    public const string Gleam = "Gleam";

    /// <summary>Menus: a repeated picture, _PatternTex with _PatternTex_Offset, _Tiling and _Pattern_Strength, over the colour.</summary>
    public const string Pattern2D = "Pattern";

    /// <summary>Menus: a glowing rim that flickers; _Frame_Width, _Frame_Power, _Frame_Speed, _Frame_Color.</summary>
    public const string Frame = "Frame";

    /// <summary>Menus: blobs that flow together; _BallsCount, arrays of _MetaballsPositionX and so on.</summary>
    public const string Metaballs = "Metaballs";
    public static readonly string[] ForMenus = [Gleam, Pattern2D, Frame, Metaballs];

    public static readonly ShaderProperty Color = "_Color";

    /// <summary>0 to 1: light of its own.</summary>
    public static readonly ShaderProperty Glow = "_Glow";

    /// <summary>0 to 1: size and strength of the highlight.</summary>
    public static readonly ShaderProperty Gloss = "_Gloss";

    /// <summary>A number of <see cref="SurfacePattern"/>: a faint pattern that shows size and speed.</summary>
    public static readonly ShaderProperty Pattern = "_Pattern";

    /// <summary>From 0 to 1, a thing that is not static takes on <see cref="LitColor"/> and begins to glow.</summary>
    public static readonly ShaderProperty Lit = "_EmissionColorInterpolationCoeff";
    public static readonly ShaderProperty LitColor = "_EmissionColor";
    public static readonly ShaderProperty MainTexture = "_MainTex";
    public static readonly ShaderProperty FlashValue = "_Damage_Flash_Value",
        FlashColor = "_Damage_Flash_Color";
    public static readonly ShaderProperty FresnelColor = "_FresnelColor",
        FresnelPower = "_FresnelPower",
        FresnelMultiplier = "_FresnelMultiplier";
    public static readonly ShaderProperty OutlineColor = "_Outline_Color",
        OutlineEnable = "_Outline_Enable";

    /// <summary>The outline shows through walls.</summary>
    public static readonly ShaderProperty OutlineThroughWalls = "_Visable_Outline_Enable";

    /// <summary>Colour of the outline where it shows through walls; where not set, it is that of the rest.</summary>
    public static readonly ShaderProperty HiddenOutlineColor = "_Hidden_Outline_Color";

    /// <summary>Where set: colours for what is painted pure red (skin) or pure green (hair) in the mesh; its brightness stays.</summary>
    public static readonly ShaderProperty SkinColor = "_Skin_Color",
        HairColor = "_Hair_Color";

    /// <summary>1: it shines in a band around its crown, as hair does.</summary>
    public static readonly ShaderProperty Hair = "_HAIR";

    /// <summary>While the keyword is on, a hero shines as far as these say, 0 to 1: golden where he is new, white where he is
    /// painted anew.</summary>
    public static readonly ShaderProperty UsesIndicate = "_USE_TEXTURE_INDICATE",
        ObjectIndicate = "_Objects_Indicate_Alpha_Value",
        TextureIndicate = "_Texture_Indicate_Alpha_Value";

    /// <summary>0 to 1: how far it has crumbled away.</summary>
    public static readonly ShaderProperty Dissolve = "_Dissolve_Value";

    /// <summary>Global: above 0, the way from shade to light takes its colours from the texture, left to right.</summary>
    public static readonly ShaderProperty UsesShadowGradient = "_KESTRO_SHADOW_GRADIENT",
        ShadowGradient = "_Kestro_ShadowGradient";
}

/// <summary>An authored list of shaders that are warmed up together.</summary>
public sealed record ShaderCollection(string[] Shaders)
{
    /// <summary>Returns the number of programs; none where nothing is drawn.</summary>
    public int WarmUp(RenderScene scene) => Shaders.Sum(shader => scene.Instant?.WarmUp(shader) ?? 0);
}

/// <summary>Patterns a metre or two wide, fixed to the world, a shade lighter and darker than the surface.</summary>
public enum SurfacePattern
{
    None,
    Checks,
    Stripes,
    Dots,
    Planks,
    Grass,
    Crumbs,
    Tiles,
    Layers,
    Ripples,
    Quilt,

    /// <summary>White bands, as on a candy cane.</summary>
    Candy,

    /// <summary>Dark squares, as on the flag at a finish.</summary>
    Flag,
}
