namespace Pexa.Common.GameRule.Components;

/// <summary>What becomes of those who pass. One a match; the same entity keeps the progress of a race.</summary>
public struct GameRuleComponent : IComponent
{
    public ImpactEffectActionPreset PlayerPassedEffect;

    /// <summary>On each hero as it is put back on its spot for the start.</summary>
    public ImpactEffectActionPreset StartEffect;

    /// <summary>Seconds from a win to the end of the winner's character.</summary>
    public float CharacterDestroyAfterWinDelay;
}
