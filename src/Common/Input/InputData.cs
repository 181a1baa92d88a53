namespace Pexa.Common.Input;

/// <summary>On a character: settings for predicting a late command.</summary>
public struct InputData(float inputDecay) : IComponent
{
    /// <summary>The last command's stick is multiplied by this factor times the command's age in ticks, but at most by
    /// 1.</summary>
    public float InputDecay = inputDecay;
}
