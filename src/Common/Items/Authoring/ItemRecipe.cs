using Engine.Modeling;
using Engine.Rendering;

namespace Pexa.Common.Items.Authoring;

/// <summary>An item as a file of content/items says it; the file's name is the item's. docs/items.md explains
/// it.</summary>
public sealed class ItemRecipe
{
    /// <summary>Its number for good, where content/enums.json has none for its name.</summary>
    public int Number { get; set; }

    /// <summary>Attacks that it shares with others, by their files in content/combat/attacks.</summary>
    public string[] Attacks { get; set; } = [];

    /// <summary>How its holder chooses targets, by name in content/combat/targets.json.</summary>
    public string Target { get; set; } = "";
    public ItemConsumables Use { get; set; }
    public ItemCommonData Data { get; set; } = new();
    public ShotRecipe? Shots { get; set; }

    /// <summary>What it looks like: pieces on the bone Root, as in content/heroes.</summary>
    public BodyRecipe Look { get; set; } = new();

    /// <summary>Other colours by the number of a skin; skin 1 is the item as it is.</summary>
    public Dictionary<int, Dictionary<string, string>> Skins { get; set; } = [];

    /// <summary>How it hangs on its holder while in use, and while put away.</summary>
    public Hold InUse { get; set; } = new();
    public Hold? PutAway { get; set; }

    /// <summary>How it lies on a dispenser.</summary>
    public Hold? OnOffer { get; set; }

    /// <summary>How it moves in the hand, by its file in content/animators; without one it is rigid.</summary>
    public string? Animator { get; set; }

    /// <summary>What its blows draw through the air.</summary>
    public Swing? Ribbon { get; set; }
    public string Icon { get; set; } = "";
    public string Title { get; set; } = "";

    public sealed class Hold
    {
        public PexaHumanBodyBones Bone { get; set; } = PexaHumanBodyBones.RightHandProp;
        public Vector3 At { get; set; }
        public Quaternion Turn { get; set; } = Quaternion.Identity;
        public float Scale { get; set; } = 1;

        internal LocalTransform Place => new(At, Turn, Scale);
    }

    public sealed class Swing
    {
        public Vector3 At { get; set; }
        public float Width { get; set; } = 0.4f;
        public Color Color { get; set; } = Color.White.WithAlpha(0.7f);
    }
}

/// <summary>What an item fires when it is used.</summary>
public sealed class ShotRecipe
{
    /// <summary>With a speed it fires bodies that fly; without, rays that hit at once.</summary>
    public RangedWeaponPreset Settings { get; set; }

    /// <summary>Degrees by which shots stray.</summary>
    public float Spread { get; set; }

    /// <summary>What a hit does by distance, the farthest first; the last one must start at 0.</summary>
    public RangedWeaponHitReactionGrade[] Hits { get; set; } = [];
    public float ProjectileRadius { get; set; } = 0.15f;

    /// <summary>What flies; without it the item itself does, as when it is thrown.</summary>
    public BodyRecipe? Projectile { get; set; }

    /// <summary>The settings with what follows from the rest filled in.</summary>
    internal RangedWeaponPreset Bake()
    {
        var preset = Settings;
        preset.MaxMissAngle = Spread * Euler.ToRadians;
        if (preset.CountProjectilesInShot == 0)
            preset.CountProjectilesInShot = 1;
        if (preset.Speed > 0)
            preset.Modes |= RangedMode.IsKinematic;
        if (preset.ExplosionRadius > 0)
            preset.Modes |= RangedMode.WithExplosion;
        if (preset.ProjectileHitMask == default)
            preset.ProjectileHitMask = ItemLayers.Shots;
        if (preset.ExplosionHitMask == default)
            preset.ExplosionHitMask = ItemLayers.Triggers;
        return preset;
    }
}
