namespace Pexa.Common.QualificationScene;

/// <summary>Which of the slots of the heroes' animator take the clips that are drawn for the scene. One a
/// world.</summary>
public struct QualificationClips : IComponent
{
    public int WaitingSlot;
    public int DropoutSlot;
    public int DisappearSlot;
}
