namespace Pexa.Common.GameRule.Components;

/// <summary>The score that is needed to win, for displays.</summary>
public struct WinScoreInfo : IComponent
{
    public int Score;
}
