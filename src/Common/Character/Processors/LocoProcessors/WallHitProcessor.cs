/*
 * Spreads the turn at a wall over several ticks: OnStart gets the turn from RotationAngleHelper
 * and keeps its end tick and angle per tick in WallHitComponent, Update applies that angle until
 * the end tick, and OnFinish notes when the state ended.
 */
namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Turns a character who ran into a wall.</summary>
[AfterLocoProcessor(typeof(IntercharacterProcessor), typeof(LocomotionProcessor), typeof(FrameDataPresetLinkProcessor))]
public readonly struct WallHitProcessor : ILocoProcessor<WallHitPresetData>
{
    public static LocoFeatureMask Mask => LocoFeatureMask.WallHitRotation;

    public static void OnStart(CharacterAspect character, in WorldContext world, in WallHitPresetData preset)
    {
        ref var hit = ref character.WallHitComponent;
        RotationAngleHelper.Result turn = default;
        RotationAngleHelper.Get(
            world,
            preset.RotationData,
            -character.Transform.Rotation.Forward(),
            hit.Normal,
            hit.HitAngle,
            ref turn
        );
        hit.EndTick = world.CurrentTick.Add((int)turn.TickCount);
        // A turn of zero ticks is made at once below, so 0 is stored and Update adds nothing.
        hit.AngleInTick = turn.TickCount > 0 ? turn.AngleInTick : 0;
        if (turn.TickCount == 0)
            character.Rotate(turn.AngleInTick);
    }

    public static void Update(CharacterAspect character, in WorldContext world, in WallHitPresetData preset)
    {
        ref readonly var hit = ref character.WallHitComponent;
        // The end tick is excluded: with a start at tick 100 and 5 ticks, 104 is the last to turn.
        if (hit.EndTick.IsValid && hit.EndTick.IsNewerThan(world.CurrentTick))
            character.Rotate(hit.AngleInTick);
    }

    public static void OnFinish(CharacterAspect character, in WorldContext world) =>
        character.WallHitComponent.ExitTick = world.CurrentTick;
}
