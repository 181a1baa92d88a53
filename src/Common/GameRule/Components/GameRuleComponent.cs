namespace Pexa.Common.GameRule.Components;

/// <summary>Singleton that says what happens to players who pass. In a race, the same entity also stores the
/// progress.</summary>
public struct GameRuleComponent : IComponent
{
    public ImpactEffectActionPreset PlayerPassedEffect;

    /// <summary>Effect on each hero when they are put back on their spawn point for the start.</summary>
    public ImpactEffectActionPreset StartEffect;

    /// <summary>Seconds from a win until the winner's character is removed.</summary>
    public float CharacterDestroyAfterWinDelay;
}
