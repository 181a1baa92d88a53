/*
 * Describes one step of a series, which FrameDataSystem picks by SeriesCounter; ClipTicks converts
 * its clip values into ticks, and IntervalsExecutor runs its intervals.
 */
namespace Pexa.Common.Combat.FrameData;

/// <summary>The timeline of one attack: a clip, and what happens in which ticks of it.</summary>
public class FrameDataBlob
{
    /// <summary>
    /// Sets the number of frames in the clip, not its duration. One second at rate 30 and speed 2,
    /// with ticks of 1/64 second, makes 30 frames in 32 ticks, so frame 15 falls on tick 16.
    /// </summary>
    public float ClipFrameRate = 30;

    /// <summary>Seconds at normal speed; the clip lasts <c>ClipLength / ClipSpeed</c>.</summary>
    public float ClipLength;
    public float ClipSpeed = 1;
    public FrameDataBlendType EnterBlendLength = FrameDataBlendType.Blend005;
    /// <summary>
    /// Used when the clip runs to its end; a following combo step applies its own EnterBlendLength
    /// instead.
    /// </summary>
    public FrameDataBlendType ExitBlendLength = FrameDataBlendType.Blend01;

    public TransitionInterval[] TransitionIntervals = [];
    public SlotEnableIntervalBlob[] SlotEnableIntervals = [];
    public ImpactEffectIntervalBlob[] ImpactEffectIntervals = [];
    public AttackIntervalBlob[] AttackIntervals = [];
    public ChargeIntervalBlob[] ChargeIntervals = [];
    public RootMotionIntervalBlob[] RootmotionIntervals = [];
    public AccelerationIntervalBlob[] AccelerationIntervals = [];
    public InterruptIntervalBlob[] InterruptIntervals = [];
    public TargetingIntervalBlob[] TargetingIntervals = [];
    public DashIntervalBlob[] DashIntervals = [];
    public AnimationRootMotionIntervalBlob[] AnimationRootMotionIntervals = [];
    public CameraShakeIntervalBlob[] CameraShakeIntervals = [];
    public AirControlIntervalBlob[] AirControlIntervals = [];
    public PickupsAnimationParametersIntervalBlob[] PickupsAnimationParametersIntervals = [];
}
