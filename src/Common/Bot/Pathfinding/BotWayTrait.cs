using Engine.Scenes.Authored;

namespace Pexa.Common.Bot.Pathfinding;

/// <summary>A link between two islands that the level's author has drawn for the bots.</summary>
public sealed class AuthoredBotWay : IComponent
{
    public required GraphCreatorNavLink Link { get; init; }
}

/// <summary>Adds a link that the bots don't find by themselves, step by step.</summary>
sealed class BotWayTrait : SceneTrait<BotWayTrait.Step[]>
{
    public sealed class Step
    {
        /// <summary>How the bot moves to the point.</summary>
        public LinkStepType By { get; set; } = LinkStepType.NavMeshToPoint;

        /// <summary>The point in the object's own space.</summary>
        public Vector3 To { get; set; }
    }

    protected override void Build(AuthoredObject target, Step[] value)
    {
        if (value.Length < 2)
            throw new Engine.Content.ContentException("A way has a beginning and an end: give two steps or more.");
        var steps = value.Select(step => new LinkStep(step.By, target.Transform.TransformPoint(step.To))).ToArray();
        var wallRun = Array.FindIndex(steps, step => step.Type == LinkStepType.WallRunToPoint);
        if (wallRun == 0)
            throw new Engine.Content.ContentException("A run along a wall begins somewhere: put a step before it.");
        var along =
            wallRun < 0
                ? Vector3.Zero
                : (steps[wallRun].Point - steps[wallRun - 1].Point).Horizontal().NormalizeOrZero();
        target.Add(
            new AuthoredBotWay { Link = new GraphCreatorNavLink([new NavLink { Steps = steps, AlongWall = along }]) }
        );
    }
}
