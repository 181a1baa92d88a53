namespace Pexa.Common.Combat.FrameData;

[Flags]
public enum FrameDataFlags
{
    Empty = 0,

    /// <summary>The timeline is running.</summary>
    FrameDataEnabled = 2,

    /// <summary>The clip has ended, or input has interrupted it: the state machine may leave the attack.</summary>
    FrameDataComplete = 4,
    IsFirstAttackSlot = 8,

    /// <summary>The combo continues with its next step as soon as possible.</summary>
    TransitionIntervalEndWithInput = 16,
    HasInputOnTransitionInterval = 32,

    /// <summary>The locomotion state asks for the timeline to run.</summary>
    ShouldProcess = 64,
    ItemConsumablesAlreadyExpired = 128,
    HasTarget = 256,
    AttackHitEnemy = 512,
}

/// <summary>How long an animation takes to blend into the next: 0, 0.05, 0.1, 0.2 or 0.5 seconds.</summary>
public enum FrameDataBlendType : byte
{
    Blend00,
    Blend005,
    Blend01,
    Blend02,
    Blend05,
}

/// <summary>The progress of a character's attack.</summary>
[Sync]
public struct FrameDataComponent : IComponent
{
    /// <summary>Start of the current combo step, from which its intervals are counted.</summary>
    [Sync]
    public NetworkTick FrameDataBeginTime;

    [Sync]
    public TrickSeriesType CurrentTrick;

    [Sync]
    public ItemType ItemWithFrameDataBegin;

    /// <summary>The step of the series. A damaged packet can make it negative.</summary>
    [Sync]
    public short SeriesCounter;

    [Sync(Quantization = 1000)]
    public Vector3 CharacterPositionOnDashBegin;

    [Sync(Quantization = 1000)]
    public Vector3 LastTargetPosition;

    [Sync]
    public FrameDataBlendType BlendType;

    [Sync]
    public FrameDataFlags FrameDataFlags;

    // The next three fields are set when the character is created, and never change in a match.
    public AttackColliderContainer? AttackColliders;
    public uint HitBoxMask;
    public uint AttackColliderMask;

    [Sync]
    public NetworkTick AttackHitEnemyTick;

    public bool FrameDataEnabled
    {
        readonly get => GetFlag(FrameDataFlags.FrameDataEnabled);
        set => SetFlag(FrameDataFlags.FrameDataEnabled, value);
    }

    public bool FrameDataComplete
    {
        readonly get => GetFlag(FrameDataFlags.FrameDataComplete);
        set => SetFlag(FrameDataFlags.FrameDataComplete, value);
    }

    public bool IsFirstAttackSlot
    {
        readonly get => GetFlag(FrameDataFlags.IsFirstAttackSlot);
        set => SetFlag(FrameDataFlags.IsFirstAttackSlot, value);
    }

    public bool TransitionIntervalEndWithInput
    {
        readonly get => GetFlag(FrameDataFlags.TransitionIntervalEndWithInput);
        set => SetFlag(FrameDataFlags.TransitionIntervalEndWithInput, value);
    }

    public bool HasInputOnTransitionInterval
    {
        readonly get => GetFlag(FrameDataFlags.HasInputOnTransitionInterval);
        set => SetFlag(FrameDataFlags.HasInputOnTransitionInterval, value);
    }

    public bool ShouldProcess
    {
        readonly get => GetFlag(FrameDataFlags.ShouldProcess);
        set => SetFlag(FrameDataFlags.ShouldProcess, value);
    }

    public bool ItemConsumablesAlreadyExpired
    {
        readonly get => GetFlag(FrameDataFlags.ItemConsumablesAlreadyExpired);
        set => SetFlag(FrameDataFlags.ItemConsumablesAlreadyExpired, value);
    }

    public bool HasTarget
    {
        readonly get => GetFlag(FrameDataFlags.HasTarget);
        set => SetFlag(FrameDataFlags.HasTarget, value);
    }

    public bool AttackHitEnemy
    {
        readonly get => GetFlag(FrameDataFlags.AttackHitEnemy);
        set => SetFlag(FrameDataFlags.AttackHitEnemy, value);
    }

    public void SetFlag(FrameDataFlags flags, bool value)
    {
        if (value)
            FrameDataFlags |= flags;
        else
            FrameDataFlags &= ~flags;
    }

    /// <summary>Returns true when any of the flags is set.</summary>
    public readonly bool GetFlag(FrameDataFlags flags) => (FrameDataFlags & flags) != 0;

    /// <summary>Resets everything but the character's fixed data and its last hit, which is kept beyond the
    /// attack.</summary>
    public void Reset() =>
        this = new FrameDataComponent
        {
            AttackColliders = AttackColliders,
            HitBoxMask = HitBoxMask,
            AttackColliderMask = AttackColliderMask,
            AttackHitEnemyTick = AttackHitEnemyTick,
            FrameDataFlags = FrameDataFlags & FrameDataFlags.AttackHitEnemy,
        };
}
