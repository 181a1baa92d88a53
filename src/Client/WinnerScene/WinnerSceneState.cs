namespace Pexa.Client.WinnerScene;

/// <summary>Singleton with the phase of the scene after the last round.</summary>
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
