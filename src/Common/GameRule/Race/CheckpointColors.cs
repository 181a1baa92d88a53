using Engine.Rendering;
using Engine.Scenes.Authored;

namespace Pexa.Common.GameRule.Race;

/// <summary>On a checkpoint: the latest colour change of its lamps, which are its linked entities.</summary>
public struct CheckpointColorChangeColorData : IComponent
{
    public NetworkTick StartTick;

    /// <summary>End of the change; invalid once the final colour was set.</summary>
    public NetworkTick EndTimeTick;
    public bool ForwardPainting;
}

/// <summary>On a lamp of a checkpoint's gate: blends from the lamp's own colour (0) to the colour for a passed
/// checkpoint (1).</summary>
[MaterialProperty("_EmissionColorInterpolationCoeff")]
public struct CheckpointColorLerpValue : IComponent
{
    public float Value;
}

/// <summary>Makes an object a lamp, which changes its colour when the player passes the checkpoint that contains
/// it.</summary>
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
