namespace Pexa.Common.Input;

/// <summary>On a character: how its next command is guessed while that is late.</summary>
public struct InputData(float inputDecay) : IComponent
{
    /// <summary>Share of the last command for each tick of its age.</summary>
    public float InputDecay = inputDecay;
}
