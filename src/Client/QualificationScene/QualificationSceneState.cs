namespace Pexa.Client.QualificationScene;

/// <summary>Where the scene between two rounds stands, and who stands where in it. The maps are by the number of a player's
/// identity.</summary>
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
