using Pexa.Utils.Animator;

namespace Pexa.Common.LocoStateMachine.Settings;

/// <summary>Running heats a hero up: by step it cools by Heat × Kt × dT ÷ (1 + speed × Kv).</summary>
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
