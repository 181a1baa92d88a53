using Pexa.Common.Combat.FrameData.Intervals;

namespace Pexa.Common.Combat.FrameData;

/// <summary>The timeline of one attack: a clip, and what happens during which of its ticks.</summary>
public sealed class FrameDataBlob
{
    public float ClipFrameRate;

    /// <summary>Seconds at normal speed; the clip lasts <c>ClipLength / ClipSpeed</c>.</summary>
    public float ClipLength;
    public float ClipSpeed;
    public FrameDataBlendType EnterBlendLength;
    public FrameDataBlendType ExitBlendLength;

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
