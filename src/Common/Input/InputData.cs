namespace Pexa.Common.Input;

/// <summary>On a character: settings for predicting a late command.</summary>
public struct InputData(float inputDecay) : IComponent
{
    /// <summary>Factor for the last command's stick, for each tick of its age.</summary>
    public float InputDecay = inputDecay;
}
