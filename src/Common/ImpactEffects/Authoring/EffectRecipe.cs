using Engine.Rendering;

namespace Pexa.Common.ImpactEffects.Authoring;

/// <summary>An effect in its authored form, as in the files of content/effects. Attacks, items and hazards refer to it
/// by the name of the file.</summary>
public sealed class EffectRecipe
{
    /// <summary>Sound of the effect, or empty: "hero/hit" is the sound "hit" in content/sounds/hero.json.</summary>
    public string Sound { get; set; } = "";
    public EmitterRecipe[] Emitters { get; set; } = [];

    /// <summary>A short flash of light.</summary>
    public EffectLight? Light { get; set; }

    /// <summary>A zone that the effect leaves behind for a while, in which players see the outlines of
    /// others.</summary>
    public OutlineRecipe? Outline { get; set; }

    /// <summary>Offset from the entity for which the effect is played.</summary>
    public Vector3 At { get; set; }

    /// <summary>Rotation in degrees: about X, then Y, then Z.</summary>
    public Vector3 Turn { get; set; }

    /// <summary>Whether the effect moves along with its target, or with one of the target's bones.</summary>
    public bool AsChild { get; set; }
    public PexaHumanBodyBones? Bone { get; set; }

    /// <summary>Effects that replace this one for certain skins of the item that causes it.</summary>
    public Dictionary<int, string> Skins { get; set; } = [];

    /// <summary>For the effect of taking an item: whether others see it too, and for how many seconds it is
    /// shown.</summary>
    public bool PlayForOthers { get; set; } = true;
    public float Seconds { get; set; } = 1;

    /// <summary>Sizes are in metres, times in seconds.</summary>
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
