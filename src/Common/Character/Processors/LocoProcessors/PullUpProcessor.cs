namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Faces the wall, and says how far it is to where the hands or feet shall be. <see cref="WarpProcessor"/> goes
/// there.</summary>
[AfterLocoProcessor(typeof(AnimationRootMotionProcessor))]
public readonly struct PullUpProcessor : ILocoProcessor<PullUpPreset>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.PullUp;

    public static void OnStart(CharacterAspect character, in WorldContext world, in PullUpPreset preset)
    {
        character.PullUpComponentData = new PullUpComponent { PullUpStartTime = world.CurrentTick };
        if (preset.DontSetPositionOnStart)
            return;

        ref readonly var ledge = ref character.LedgeGrabPointComponentData;
        ref readonly var top = ref character.PullUpPointComponentData;
        var (normal, point, vertical) = preset.UseLedgePointData
            ? (ledge.Normal, ledge.Point, ledge.Vertical)
            : (top.Normal, top.Point, top.Vertical);
        ref var transform = ref character.Transform;
        transform.Rotation = Rotations.Look(-normal.Horizontal(), transform.Rotation);
        ref var warp = ref character.CharacterWarpData;
        warp.WarpDestination =
            point + normal * preset.HorizontalOffset - vertical * preset.VerticalOffset - transform.Position;
        warp.WarpCurrentMovement = default;
    }

    public static void Update(CharacterAspect character, in WorldContext world, in PullUpPreset preset)
    {
        ref var pullUp = ref character.PullUpComponentData;
        if (preset.Duration > 0 && preset.Duration <= world.DT * world.CurrentTick.TicksSince(pullUp.PullUpStartTime))
            pullUp.PullUpCompleted = true;
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.PullUpComponentData.PullUpCompleted = false;
}
