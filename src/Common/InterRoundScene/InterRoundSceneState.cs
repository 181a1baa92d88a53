namespace Pexa.Common.InterRoundScene;

/// <summary>The theme of the scenes between the rounds of this level.</summary>
public struct InterRoundSceneTheme : IComponent
{
    public int Id;
}

/// <summary>The progress of the scene between two rounds.</summary>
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
