namespace Pexa.Common.Combat;

/// <summary>One that the current attack has met already, so that it meets nobody twice.</summary>
[Sync, RollsBack]
public struct FrameDataAffectedTargetData : IBufferElement
{
    [Sync]
    public Entity Target;
    public NetworkTick Tick;
    public AttackType AttackType;
}
