using System.Numerics;

namespace Engine.Rendering;

/// <summary>A named input of a shader, such as "_Color". Each name is turned into a small number once, so that
/// comparing is fast.</summary>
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

/// <summary>Values of shader properties. A float is stored as the first of four. There are so few that a search through
/// the list is faster than a dictionary.</summary>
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

/// <summary>The look of a surface: a shader by name, and the values of its properties. <see cref="Shaders"/> lists the
/// shaders and what they read.</summary>
public sealed class Material(string name, string shader = Shaders.Toy)
{
    readonly Dictionary<int, Texture> textures = [];
    readonly Dictionary<ShaderProperty, Vector4[]> arrays = [];

    public string Name { get; set; } = name;
    public string Shader { get; set; } = shader;
    public PropertyBlock Properties { get; } = new();
    public IReadOnlyDictionary<int, Texture> Textures => textures;
    public IReadOnlyDictionary<ShaderProperty, Vector4[]> Arrays => arrays;

    /// <summary>Set for see-through materials. They are drawn after all solid objects, from far to near.</summary>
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

    /// <summary>Sets an array of up to 16 numbers.</summary>
    public void SetFloats(ShaderProperty property, ReadOnlySpan<float> values)
    {
        if (!arrays.TryGetValue(property, out var held))
            arrays[property] = held = new Vector4[4];
        for (var i = 0; i < Math.Min(16, values.Length); i++)
            held[i / 4][i % 4] = values[i];
    }

    /// <summary>Moves a texture over the surface, by shares of its size.</summary>
    public void SetTextureOffset(ShaderProperty property, Vector2 offset) =>
        SetVector($"{property}_Offset", new Vector4(offset, 0, 0));

    /// <summary>Switches a keyword, which is a property with the value 1 or 0.</summary>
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

/// <summary>The names of all shaders, and the properties that they read. Any property can be set for a material and,
/// overriding that, for a single object.</summary>
public static class Shaders
{
    /// <summary>For everything solid: toy-like shading in two steps, with shadow, rim light and fog.</summary>
    public const string Toy = "Toy";

    /// <summary>For heroes and what they hold: like <see cref="Toy"/>, with a dark outline, hit flash, rim colour, skin
    /// and hair colour.</summary>
    public const string Hero = "Hero";

    /// <summary>A hero with a wet coat that reflects the sky.</summary>
    public const string Glazed = "Glazed";

    /// <summary>A hero who glows, with light that runs up the body.</summary>
    public const string Glowing = "Glowing";

    /// <summary>Plain colour, without light or shadow.</summary>
    public const string Unlit = "Unlit";

    /// <summary>Moving water or slime.</summary>
    public const string Liquid = "Liquid";

    /// <summary>For menus: a strip of light that runs across. _Gleam_Position goes from 0 to 1; also _Gleam_Width and
    /// _Gleam_Strength.</summary>
    public const string Gleam = "Gleam";

    /// <summary>For menus: a repeated picture over the colour. It reads _PatternTex with _PatternTex_Offset, _Tiling
    /// and _Pattern_Strength.</summary>
    public const string Pattern2D = "Pattern";

    /// <summary>For menus: a glowing, flickering edge. It reads _Frame_Width, _Frame_Power, _Frame_Speed and
    /// _Frame_Color.</summary>
    public const string Frame = "Frame";

    /// <summary>For menus: blobs that flow together. It reads _BallsCount, and arrays such as
    /// _MetaballsPositionX.</summary>
    public const string Metaballs = "Metaballs";
    public static readonly string[] ForMenus = [Gleam, Pattern2D, Frame, Metaballs];

    public static readonly ShaderProperty Color = "_Color";

    /// <summary>How much the surface shines by itself, from 0 to 1.</summary>
    public static readonly ShaderProperty Glow = "_Glow";

    /// <summary>Size and strength of the highlight, from 0 to 1.</summary>
    public static readonly ShaderProperty Gloss = "_Gloss";

    /// <summary>The number of a <see cref="SurfacePattern"/>.</summary>
    public static readonly ShaderProperty Pattern = "_Pattern";

    /// <summary>How far an object that is not static takes on <see cref="LitColor"/> and glows, from 0 to 1.</summary>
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

    /// <summary>When 1, the outline shows through walls.</summary>
    public static readonly ShaderProperty OutlineThroughWalls = "_Visable_Outline_Enable";

    /// <summary>Colour of the outline where it shows through walls. If it is not set, the outline has one colour
    /// everywhere.</summary>
    public static readonly ShaderProperty HiddenOutlineColor = "_Hidden_Outline_Color";

    /// <summary>When 1, the object belongs to the camera's subject, and stays solid where it stands before
    /// them.</summary>
    public static readonly ShaderProperty HeldBySubject = "_Held_By_Subject";

    /// <summary>Colours that replace pure red (skin) and pure green (hair) in the mesh, with the same brightness. If
    /// they are not set, nothing is replaced.</summary>
    public static readonly ShaderProperty SkinColor = "_Skin_Color",
        HairColor = "_Hair_Color";

    /// <summary>When 1, the surface has a band of highlight around its top, as hair does.</summary>
    public static readonly ShaderProperty Hair = "_HAIR";

    /// <summary>While the keyword is on, these two say how much a hero shines, from 0 to 1: golden when newly unlocked,
    /// white when newly painted.</summary>
    public static readonly ShaderProperty UsesIndicate = "_USE_TEXTURE_INDICATE",
        ObjectIndicate = "_Objects_Indicate_Alpha_Value",
        TextureIndicate = "_Texture_Indicate_Alpha_Value";

    /// <summary>How much of the object has crumbled away, from 0 to 1.</summary>
    public static readonly ShaderProperty Dissolve = "_Dissolve_Value";

    /// <summary>Global properties. When the first is above 0, the colours from shadow to light are read from the
    /// texture, from left to right.</summary>
    public static readonly ShaderProperty UsesShadowGradient = "_KESTRO_SHADOW_GRADIENT",
        ShadowGradient = "_Kestro_ShadowGradient";
}

/// <summary>An authored list of shaders that are compiled together in advance.</summary>
public sealed record ShaderCollection(string[] Shaders)
{
    /// <summary>Compiles the shaders, and returns the number of their programs: 0 where nothing is drawn.</summary>
    public int WarmUp(RenderScene scene) => Shaders.Sum(shader => scene.Instant?.WarmUp(shader) ?? 0);
}

/// <summary>Faint patterns on surfaces, in tones lighter and darker than the surface. They are a metre or two wide and
/// fixed to the world, so they show size and speed.</summary>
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

    /// <summary>White bands, like those of a candy cane.</summary>
    Candy,

    /// <summary>Dark squares, like those of a finish flag.</summary>
    Flag,
}
