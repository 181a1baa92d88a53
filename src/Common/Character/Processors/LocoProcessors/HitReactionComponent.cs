namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>The hit that the character has taken. The attacker's system fills it in; the reaction is pending while the
/// begin tick is valid.</summary>
[Sync, RollsBack]
public struct HitReactionComponent : IComponent
{
    [Sync]
    public NetworkTick HitReactionBeginTick;

    [Sync]
    public NetworkTick HitReactionFinishTick;

    [Sync]
    public AttackType HitReactionFromAttackType;

    [Sync]
    public AttackPriority HitReactionFromAttackWithPriority;

    [Sync]
    public HitReactionType HitReactionType;

    [Sync]
    public HitReactionType AttackerSelfHitReactionType;

    [Sync]
    public HitBoxType AffectedBodyPart;

    [Sync]
    public ItemType ItemType;

    [Sync]
    public int ItemSkinId;

    /// <summary>Ticks by which a hit stop stretches the reaction.</summary>
    [Sync]
    public int DurationOffset;

    [Sync(Quantization = 1000)]
    public float AngleInTick;

    [Sync]
    public NetworkTick EndRotateTick;

    [Sync]
    public Entity ActualSource;
    public bool ScoreRequired;

    [Sync]
    public bool FromTeammate;

    [Sync(Quantization = 1000)]
    public float HitAngle;

    /// <summary>Direction in which the hit pushes the character.</summary>
    [Sync(Quantization = 1000)]
    public Vector3 HitDirection;

    [Sync]
    public int ScoreGroup;
    public int HitReactionWeight;
    public NetworkTick AttackStartTick;

    public readonly bool HasHitReactionData => HitReactionBeginTick.IsValid;

    /// <summary>Ends the reaction. The data of a hit that is still pending, and who dealt it, stay.</summary>
    public void Reset()
    {
        HitReactionFinishTick = default;
        HitReactionFromAttackWithPriority = default;
        AttackerSelfHitReactionType = default;
        DurationOffset = 0;
        AngleInTick = 0;
        EndRotateTick = default;
        FromTeammate = false;
    }
}
