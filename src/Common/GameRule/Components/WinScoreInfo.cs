namespace Pexa.Common.GameRule.Components;

/// <summary>The score to reach, for those who show it.</summary>
public struct WinScoreInfo : IComponent
{
    public int Score;
}
