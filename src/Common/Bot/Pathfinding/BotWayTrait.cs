using Engine.Scenes.Authored;

namespace Pexa.Common.Bot.Pathfinding;

/// <summary>A way that the author shows to the bots.</summary>
public sealed class AuthoredBotWay : IComponent
{
    public required GraphCreatorNavLink Link { get; init; }
}

/// <summary>Shows bots a way that they don't find by themselves, step by step.</summary>
sealed class BotWayTrait : SceneTrait<BotWayTrait.Step[]>
{
    public sealed class Step
    {
        /// <summary>How one gets there.</summary>
        public LinkStepType By { get; set; } = LinkStepType.NavMeshToPoint;

        /// <summary>Within the object's own space.</summary>
        public Vector3 To { get; set; }
    }

    protected override void Build(AuthoredObject target, Step[] value)
    {
        if (value.Length < 2)
            throw new Engine.Content.ContentException("A way has a beginning and an end: give two steps or more.");
        var steps = value.Select(step => new LinkStep(step.By, target.Place.TransformPoint(step.To))).ToArray();
        var run = Array.FindIndex(steps, step => step.Type == LinkStepType.WallRunToPoint);
        if (run == 0)
            throw new Engine.Content.ContentException("A run along a wall begins somewhere: put a step before it.");
        var along = run < 0 ? Vector3.Zero : (steps[run].Point - steps[run - 1].Point).Horizontal().NormalizeOrZero();
        target.Add(
            new AuthoredBotWay { Link = new GraphCreatorNavLink([new NavLink { Steps = steps, AlongWall = along }]) }
        );
    }
}
