/*
 * Prepares a pull-up and times it. OnStart notes the tick, faces the wall and writes the warp's
 * displacement, taken from either the ledge point or the pull-up point, which must be filled in
 * before. Update marks the pull-up as completed once its duration has passed, and OnFinish clears
 * that mark.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Turns the character to the wall, and sets the distance to where their hands or feet should be.
/// <see cref="WarpProcessor"/> then moves them there.</summary>
[AfterLocoProcessor(typeof(AnimationRootMotionProcessor))]
public readonly struct PullUpProcessor : ILocoProcessor<PullUpPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.PullUp;

    public static void OnStart(CharacterAspect character, in WorldContext world, in PullUpPreset preset)
    {
        character.PullUpComponentData = new PullUpComponent { PullUpStartTime = world.CurrentTick };
        // The start tick is already set, so the timing works in this case too; rotation and warp
        // stay untouched.
        if (preset.DontSetPositionOnStart)
            return;

        ref readonly var ledge = ref character.LedgeGrabPointComponentData;
        ref readonly var top = ref character.PullUpPointComponentData;
        var normal = preset.UseLedgePointData ? ledge.Normal : top.Normal;
        var point = preset.UseLedgePointData ? ledge.Point : top.Point;
        var vertical = preset.UseLedgePointData ? ledge.Vertical : top.Vertical;
        ref var transform = ref character.Transform;
        transform.Rotation = Rotations.Look(-normal.Horizontal(), transform.Rotation);
        ref var warp = ref character.CharacterWarpData;
        // This is a displacement, not a position. Point (0, 2, 5), normal (0, 0, -1), up (0, 1,
        // 0), offsets 0.4 and 1.8 and position (0, 0, 4) give (0, 0.2, 0.6).
        warp.WarpDestination =
            point + normal * preset.HorizontalOffset - vertical * preset.VerticalOffset - transform.Position;
        warp.WarpCurrentMovement = default;
    }

    public static void Update(CharacterAspect character, in WorldContext world, in PullUpPreset preset)
    {
        ref var pullUp = ref character.PullUpComponentData;
        // A duration of 0 or less never completes here. With 0.5 and ticks of 0.125 it completes
        // after 4 ticks.
        if (preset.Duration > 0 && preset.Duration <= world.DT * world.CurrentTick.TicksSince(pullUp.PullUpStartTime))
            pullUp.PullUpCompleted = true;
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.PullUpComponentData.PullUpCompleted = false;
}
