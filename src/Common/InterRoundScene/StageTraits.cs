using Engine.Animation;
using Engine.Scenes.Authored;

namespace Pexa.Common.InterRoundScene;

/// <summary>Makes an object and its parts move, as described by a <see cref="StageMotion"/>.</summary>
sealed class MotionTrait : SceneTrait<StageMotion>
{
    public override int Order => -10;

    protected override void Build(AuthoredObject target, StageMotion value)
    {
        if (!(value.Seconds > 0))
            throw new ContentException("A motion needs Seconds above 0.");
        target.Carries = true;
        target.Add(value with { Rest = target.World.Get<LocalTransform>(target.Entity) });
    }
}

/// <summary>Makes an object's motion wait until the hero on a spawn point drops out. The value is the name of the spawn
/// point.</summary>
sealed class PropOfTrait : SceneTrait<string>
{
    protected override void Build(AuthoredObject target, string value)
    {
        target.Add(new AnimatedObject { LinkedEntity = value });
        var dropout = new AnimatorParameter
        {
            Hash = new ParameterKey(AnimatedObject.Dropout).Hash,
            Type = ParameterType.Bool,
        };
        target.AddBuffer<AnimatorParameter>().Add(dropout);
    }
}

/// <summary>Disables an object and its parts until the winners celebrate.</summary>
sealed class CelebrationTrait : SceneTrait
{
    public override int Order => -10;

    public override void Build(AuthoredObject target, Newtonsoft.Json.Linq.JToken value)
    {
        target.Carries = true;
        var entity = target.Entity;
        target.World.AddBuffer<EffectsOnScreenAppear>(target.Scene).Add(new EffectsOnScreenAppear { Entity = entity });
        target.Afterwards(() => target.World.SetActive(entity, false));
    }
}

/// <summary>Makes an object mark the local player's hero on the stage.</summary>
sealed class SpotlightTrait : SceneTrait
{
    public override int Order => -10;

    public override void Build(AuthoredObject target, Newtonsoft.Json.Linq.JToken value)
    {
        target.Carries = true;
        target.Add(new OwnHeroSpotlight());
        target.Afterwards(() => target.World.SetActive(target.Entity, false));
    }
}
