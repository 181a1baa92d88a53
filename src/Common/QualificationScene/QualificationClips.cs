namespace Pexa.Common.QualificationScene;

/// <summary>Singleton with the indices of those animator clips of the heroes that are replaced by random ones in the
/// scene after a round.</summary>
public struct QualificationClips : IComponent
{
    public int WaitingSlot;
    public int DropoutSlot;
    public int DisappearSlot;
}
