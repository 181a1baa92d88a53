namespace Pexa.Common.Combat.FrameData;

/// <summary>Singleton with the clips of all attacks, and the indices of the two attack slots among the animator's clip
/// overrides.</summary>
public struct AttackClips : IComponent
{
    public AttackClipsBlob Clips;
    public int FirstSlot;
    public int SecondSlot;
}

/// <summary>Clip hashes by animation index, as the trick series table gives it.</summary>
public sealed class AttackClipsBlob(Hash128[] clips)
{
    public readonly Hash128[] Clips = clips;
}
