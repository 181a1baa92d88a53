namespace Pexa.Common.Combat;

/// <summary>A target that the current attack has hit already, so that it isn't hit twice.</summary>
[Sync, RollsBack]
public struct FrameDataAffectedTargetData : IBufferElement
{
    [Sync]
    public Entity Target;
    public NetworkTick Tick;
    public AttackType AttackType;
}
