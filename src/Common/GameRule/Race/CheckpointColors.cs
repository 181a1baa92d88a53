using Engine.Rendering;
using Engine.Scenes.Authored;

namespace Pexa.Common.GameRule.Race;

/// <summary>On a checkpoint: the latest change of the colour of its lamps, which are its linked entities.</summary>
public struct CheckpointColorChangeColorData : IComponent
{
    public NetworkTick StartTick;

    /// <summary>Invalid once the last colour was written.</summary>
    public NetworkTick EndTimeTick;
    public bool ForwardPainting;
}

/// <summary>On a lamp of a gate: 0 is its own colour, 1 the colour that its look has for being reached.</summary>
[MaterialProperty("_EmissionColorInterpolationCoeff")]
public struct CheckpointColorLerpValue : IComponent
{
    public float Value;
}

/// <summary>The object's shape changes its colour when the player has passed the checkpoint that it is a part of.</summary>
sealed class GateLampTrait : SceneTrait
{
    public override int Order => -10;

    public override void Build(AuthoredObject target, Newtonsoft.Json.Linq.JToken value)
    {
        var checkpoint = LevelPlan.Of(target).CheckpointAround(target);
        target.Carries = true;
        target.Add(new CheckpointColorLerpValue());
        target.World.Add<CheckpointColorChangeColorData>(checkpoint);
        var lamps = target.World.AddBuffer<LinkedEntity>(checkpoint);
        if (lamps.IsEmpty)
            lamps.Add(new LinkedEntity(checkpoint));
        lamps.Add(new LinkedEntity(target.Entity));
    }
}
