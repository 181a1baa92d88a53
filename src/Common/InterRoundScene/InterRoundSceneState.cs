namespace Pexa.Common.InterRoundScene;

/// <summary>Which look the scenes between the rounds of this level have.</summary>
public struct InterRoundSceneTheme : IComponent
{
    public int Id;
}

/// <summary>Where the scene between two rounds stands.</summary>
public struct InterRoundSceneState : IComponent
{
    public enum Phase
    {
        None,
        Transition,
        Prepare,
        Play,
    }

    public int CurrentSceneId;
    public Phase CurrentPhase;
    public double LastKnownTime;
    public bool IsRace;
}
