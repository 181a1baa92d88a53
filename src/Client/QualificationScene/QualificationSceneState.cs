namespace Pexa.Client.QualificationScene;

/// <summary>Singleton with the phase of the scene between two rounds, and with its heroes. The dictionaries use the ids
/// of the players.</summary>
public struct QualificationSceneState() : IComponent
{
    public enum Phase
    {
        None,
        Init,
        Spawn,
        WaitForSkinLoading,
        AfterSkinLoading,
        DropOut,
        WaitDropOut,
        Disappear,
        Final,
        End,
    }

    public Phase CurrentPhase;
    public double PhaseStartTime;
    public Dictionary<FixedString32, uint> SpawnerToPlayer = new(12);
    public Dictionary<uint, Entity> IdToCharacter = new(12);
    public Dictionary<uint, bool> IdToWinner = new(12);
    public bool IsEnabled;
}
