namespace Pexa.Common.Character.Checkers.Components;

/// <summary>How characters probe the level around them. One a world; without it nothing is probed.</summary>
public struct CheckersPresets : IComponent
{
    public DistanceToGroundPreset DistanceToGroundPreset;
    public LandPredictPreset LandPredictPreset;
    public PullUpCheckingPreset PullUpCheckingPreset;
    public WallCheckerPreset WallCheckerPreset;
    public WallRunCheckingPreset WallRunCheckingPreset;
}
