/*
 * Draws an arrow from the bot to the point of its current step, in a colour that shows the kind of
 * step.
 */
using Engine.Hosting;
using Engine.Rendering;

namespace Pexa.Server.Bot.Tasks;

partial class PathfindToEntity
{
    /// <summary>Seconds for which a line is shown, until the bot's next turn.</summary>
    const float UntilNextTurn = 1 / 60f;

    /// <summary>
    /// Start and end are raised by the same offset. Without DebugLines the arguments aren't
    /// evaluated either, so ColorOf logs nothing.
    /// </summary>
    void DrawDebug(Vector3 ours, in LinkStep step) =>
        Btm.DebugLines?.DebugArrow(
            ours + PathfindingConstants.DrawnAbove,
            step.Point - ours,
            ColorOf(step.Type),
            UntilNextTurn
        );

    static Color ColorOf(LinkStepType type)
    {
        switch (type)
        {
            case LinkStepType.WalkToPoint or LinkStepType.SlideToPoint:
                return new Color(1, 0, 1);
            case LinkStepType.NavMeshToPoint:
                return new Color(0, 1, 0);
            case LinkStepType.JumpToPoint:
                return new Color(1, 0, 0);
            case LinkStepType.WallRunToPoint:
                return new Color(0, 0, 1);
            // Unknown types share red with jumps, so only the logged error tells them apart.
            default:
                Log.Error($"[PathfindToEntity] LinkStepType {type} is not supported for debug drawing!");
                return new Color(1, 0, 0);
        }
    }
}
