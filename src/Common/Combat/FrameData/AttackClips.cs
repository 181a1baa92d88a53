namespace Pexa.Common.Combat.FrameData;

/// <summary>The clips of all attacks, and the places of the two attack slots among the animator's overrides. One a
/// world.</summary>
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
