using Engine.Scenes.Authored;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.Triggers;

/// <summary>The object's shapes no longer stop anybody; whoever touches them is acted on.</summary>
abstract class HazardTrait<T> : SceneTrait<T>
    where T : HazardTrait<T>.Recipe
{
    public class Recipe
    {
        /// <summary>What is seen, by its name in content/effects.</summary>
        public string Effect { get; set; } = "";

        /// <summary>Where on the object that is, and which way a push goes from there.</summary>
        public PositionRule From { get; set; }
    }

    public sealed override int Order => -1;

    protected static void Build(AuthoredObject target, Recipe recipe, in SpecialObject hazard)
    {
        target.Style.Filter = ItemLayers.Triggers;
        target.Style.Surface = ItemLayers.Trigger;
        target.Add(hazard);
        target.Add(new HitmarkSource());

        // What a death leaves behind goes up, like a splash; the effect of a push goes with the push.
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

/// <summary>Kills by touch. The effect is seen where that happens, at the height of the object's place.</summary>
sealed class DeadlyTrait : HazardTrait<DeadlyTrait.Deadly>
{
    public sealed class Deadly : Recipe
    {
        public Deadly()
        {
            Effect = "Zap";
            From = PositionRule.CollisionPointOnPlaneWithNormalAxisUp;
        }

        /// <summary>How such a death is described; -1 leaves it to the level.</summary>
        public int Death { get; set; } = -1;

        /// <summary>What a kill earns whoever set the hazard off. Left out, it earns what any other kill
        /// does.</summary>
        public int? Points { get; set; }
    }

    protected override void Build(AuthoredObject target, Deadly value)
    {
        Build(target, value, new SpecialObject { Type = SpecialObjectType.RedObject, DeathInfoIndex = value.Death });
        if (value.Points is { } points)
            target.Add(new HazardKillScore { Points = points });
    }
}

/// <summary>Knocks away by touch.</summary>
sealed class PushTrait : HazardTrait<PushTrait.Push>
{
    public sealed class Push : Recipe
    {
        public Push()
        {
            Effect = "Boing";
            From = PositionRule.CollisionPointOnDominantAxisLine;
        }

        /// <summary>Seconds until it pushes the same one again.</summary>
        public float Cooldown { get; set; } = 0.4f;

        /// <summary>Which reaction it causes.</summary>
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
