namespace Pexa.Common.Character.Checkers.Components;

/// <summary>Singleton that says how characters probe the level around them; without it nothing is probed.</summary>
public struct CheckersPresets : IComponent
{
    public DistanceToGroundPreset DistanceToGroundPreset;
    public LandPredictPreset LandPredictPreset;
    public PullUpCheckingPreset PullUpCheckingPreset;
    public WallCheckerPreset WallCheckerPreset;
    public WallRunCheckingPreset WallRunCheckingPreset;
}
