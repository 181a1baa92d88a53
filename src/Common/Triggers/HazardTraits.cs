using Engine.Scenes.Authored;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.Triggers;

/// <summary>Makes an object a hazard. Its shapes no longer block characters, but affect those who touch them.</summary>
abstract class HazardTrait<T> : SceneTrait<T>
    where T : HazardTrait<T>.Recipe
{
    public class Recipe
    {
        /// <summary>Name of the effect in content/effects that is shown.</summary>
        public string Effect { get; set; } = "";

        /// <summary>Where on the object the effect is shown, and from where a push goes.</summary>
        public PositionRule From { get; set; }
    }

    public sealed override int Order => -1;

    protected static void Build(AuthoredObject target, Recipe recipe, in SpecialObject hazard)
    {
        target.Style.Filter = ItemLayers.Triggers;
        target.Style.Surface = ItemLayers.Trigger;
        target.Add(hazard);
        target.Add(new HitmarkSource());

        // The effect of a death is directed upwards, that of a push goes in the direction of the push.
        var rises = hazard.Type == SpecialObjectType.RedObject;
        target.Add(
            new CollisionEffects
            {
                Data =
                [
                    new CollisionEffectData
                    {
                        HitEffect = new ImpactEffectActionPreset
                        {
                            PresetId = Find(target.World, recipe.Effect),
                            Rotation = rises ? new Vector3(-MathF.PI / 2, 0, 0) : default,
                        },
                        PositionRule = recipe.From,
                        RotationRule = rises ? RotationRule.ObjectRelative : RotationRule.CollisionRelative,
                    },
                ],
            }
        );
    }

    static Hash128 Find(World world, string effect)
    {
        if (effect.Length == 0)
            return default;
        var id = Hash128.Of(effect);
        var known = world.TryBuffer<ImpactEffectPreset>(world.SingletonEntity<ImpactEffectPreset>());
        foreach (ref var preset in known)
            if (preset.Id == id)
                return id;
        return known.IsEmpty ? id : throw new ContentException($"There is no effect '{effect}' in content/effects.");
    }
}

/// <summary>Makes an object deadly to touch. The effect is shown at the point of contact, but at the height of the
/// object's position.</summary>
sealed class DeadlyTrait : HazardTrait<DeadlyTrait.Deadly>
{
    public sealed class Deadly : Recipe
    {
        public Deadly()
        {
            Effect = "Zap";
            From = PositionRule.CollisionPointOnPlaneWithNormalAxisUp;
        }

        /// <summary>Index of the text that describes the death; -1 for the level's default.</summary>
        public int Death { get; set; } = -1;
    }

    protected override void Build(AuthoredObject target, Deadly value) =>
        Build(target, value, new SpecialObject { Type = SpecialObjectType.RedObject, DeathInfoIndex = value.Death });
}

/// <summary>Makes an object push characters away who touch it.</summary>
sealed class PushTrait : HazardTrait<PushTrait.Push>
{
    public sealed class Push : Recipe
    {
        public Push()
        {
            Effect = "Boing";
            From = PositionRule.CollisionPointOnDominantAxisLine;
        }

        /// <summary>Seconds until the object can push the same character again.</summary>
        public float Cooldown { get; set; } = 0.4f;

        /// <summary>Name of the attack type, which decides the character's reaction.</summary>
        public string Attack { get; set; } = "Push";
    }

    protected override void Build(AuthoredObject target, Push value)
    {
        Build(
            target,
            value,
            new SpecialObject
            {
                Type = SpecialObjectType.PushCollider,
                AttackType = target.Read<AttackType>(new JValue(value.Attack)),
                HitType = target.Read<HitType>(new JValue("Push")),
                Cooldown = value.Cooldown,
            }
        );
        target.AddBuffer<SpecialObjectCooldownElement>();
    }
}
