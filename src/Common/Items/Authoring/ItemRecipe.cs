using Engine.Modeling;
using Engine.Rendering;

namespace Pexa.Common.Items.Authoring;

/// <summary>An item in its authored form, as in the files of content/items. The file's name is the item's name;
/// docs/items.md explains the fields.</summary>
public sealed class ItemRecipe
{
    /// <summary>The item's permanent number, if content/enums.json has none for its name.</summary>
    public int Number { get; set; }

    /// <summary>Names of the attack series that the item uses: files in content/combat/attacks, which items can
    /// share.</summary>
    public string[] Attacks { get; set; } = [];

    /// <summary>Name of the preset in content/combat/targets.json by which the holder chooses targets.</summary>
    public string Target { get; set; } = "";
    public ItemConsumables Use { get; set; }
    public ItemCommonData Data { get; set; } = new();
    public ShotRecipe? Shots { get; set; }

    /// <summary>The item's shape: pieces on the bone Root, as in content/heroes.</summary>
    public BodyRecipe Look { get; set; } = new();

    /// <summary>Other colours, by the number of the skin. Skin 1 is the item in its own colours.</summary>
    public Dictionary<int, Dictionary<string, string>> Skins { get; set; } = [];

    /// <summary>How the item is attached to its holder while in use; <see cref="PutAway"/> while it is put
    /// away.</summary>
    public Hold InUse { get; set; } = new();
    public Hold? PutAway { get; set; }

    /// <summary>How the item is placed on a dispenser.</summary>
    public Hold? OnOffer { get; set; }

    /// <summary>Name of the animator in content/animators that moves the item in the hand; null if it is
    /// rigid.</summary>
    public string? Animator { get; set; }

    /// <summary>The ribbon that the item draws through the air when it is swung.</summary>
    public Swing? Ribbon { get; set; }
    public string Icon { get; set; } = "";
    public string Title { get; set; } = "";

    public sealed class Hold
    {
        public PexaHumanBodyBones Bone { get; set; } = PexaHumanBodyBones.RightHandProp;
        public Vector3 At { get; set; }
        public Quaternion Turn { get; set; } = Quaternion.Identity;
        public float Scale { get; set; } = 1;

        internal LocalTransform Transform => new(At, Turn, Scale);
    }

    public sealed class Swing
    {
        public Vector3 At { get; set; }
        public float Width { get; set; } = 0.4f;
        public Color Color { get; set; } = Color.White.WithAlpha(0.7f);
    }
}

/// <summary>Describes the shots of an item.</summary>
public sealed class ShotRecipe
{
    /// <summary>Settings of the shots. With a speed, they are flying projectiles; without one, rays that hit at
    /// once.</summary>
    public RangedWeaponPreset Settings { get; set; }

    /// <summary>Maximum random deviation of a shot, in degrees.</summary>
    public float Spread { get; set; }

    /// <summary>Effects of a hit by distance, the farthest first. The last entry must start at 0.</summary>
    public RangedWeaponHitReactionGrade[] Hits { get; set; } = [];
    public float ProjectileRadius { get; set; } = 0.15f;

    /// <summary>Shape of the projectile; if null, it is the item itself, as when it is thrown.</summary>
    public BodyRecipe? Projectile { get; set; }

    /// <summary>Returns the settings, completed by what follows from the other fields.</summary>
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
