namespace Pexa.Client.WinnerScene;

/// <summary>Where the scene after the last round stands.</summary>
public struct WinnerSceneState : IComponent
{
    public enum Phase
    {
        None,
        Init,
        Spawn,
        WaitForSkinLoading,
        Final,
        End,
    }

    public bool IsEnabled;
    public Phase CurrentPhase;
    public double PhaseStartTime;
    public bool IsBlitz;
}
