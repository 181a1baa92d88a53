using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Settings for the heat that running builds up. In each step it decreases by Heat × Kt × dT ÷ (1 + speed ×
/// Kv).</summary>
public struct HeatPreset
{
    public float HeatMax;
    public BlobAnimationCurve HeatDecreaseFromHeatAmount;
    public BlobAnimationCurve HeatDecreaseFromSpeed;
    public BlobAnimationCurve HeatRiseRate;
}

public struct AddHeatPreset
{
    public float HeatValueChangeFromAction;
    public float MaxHeatFromAction;
}
