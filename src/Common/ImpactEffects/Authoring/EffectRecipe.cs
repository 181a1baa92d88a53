using Engine.Rendering;

namespace Pexa.Common.ImpactEffects.Authoring;

/// <summary>An effect as a file of content/effects says it. Attacks, items and hazards name it by the name of the
/// file.</summary>
public sealed class EffectRecipe
{
    /// <summary>The sound that it makes, if any: "hero/hit" is the one called "hit" in content/sounds/hero.json.</summary>
    public string Sound { get; set; } = "";
    public EmitterRecipe[] Emitters { get; set; } = [];

    /// <summary>A light that goes out quickly.</summary>
    public EffectLight? Light { get; set; }

    /// <summary>Leaves a place behind where heroes see each other's outlines for a while.</summary>
    public OutlineRecipe? Outline { get; set; }

    /// <summary>Where it sits on whom it is played for.</summary>
    public Vector3 At { get; set; }

    /// <summary>Degrees about X, then Y, then Z.</summary>
    public Vector3 Turn { get; set; }

    /// <summary>It goes along with its target, or with one bone of it.</summary>
    public bool AsChild { get; set; }
    public PexaHumanBodyBones? Bone { get; set; }

    /// <summary>Other effects for certain skins of the item that causes it.</summary>
    public Dictionary<int, string> Skins { get; set; } = [];

    /// <summary>When an item that is taken shows it: everybody sees it, and so many seconds of it.</summary>
    public bool PlayForOthers { get; set; } = true;
    public float Seconds { get; set; } = 1;

    /// <summary>Metres and seconds.</summary>
    public sealed class OutlineRecipe
    {
        public float Radius { get; set; } = 6;
        public float Seconds { get; set; } = 3;
        public Color Color { get; set; } = Color.White;
    }

    internal ImpactEffectActionPreset ToPreset(string name) =>
        new()
        {
            PresetId = Engine.Entities.Hash128.Of(name),
            PositionOffset = At,
            Rotation = Turn * Euler.ToRadians,
            AsChild = AsChild,
            UseBones = Bone != null,
            Bone = Bone.GetValueOrDefault(),
        };
}
