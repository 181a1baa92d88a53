namespace Pexa.Common.ImpactEffects;

/// <summary>On an entity of its own: asks for a short visual with a sound. Two requests are the same effect when what
/// is played, when, and for whom is the same; where exactly it sits does not count, since a replayed tick may differ
/// there.</summary>
public struct ImpactEffectCreateRequest : IComponent, IEquatable<ImpactEffectCreateRequest>
{
    public Entity Target;
    public NetworkTick Start;
    public Hash128 EffectPresetId;
    public Vector3 Position;
    public Quaternion Rotation;
    public float Speed;
    public Vector3 Direction;

    /// <summary>In ticks; 0 takes the length of the effect's own particles.</summary>
    public uint Duration;
    public Entity AssociatedWithEntity;
    public int PickupType;
    public int PickupSkinId;

    /// <summary>The visual follows <see cref="Target"/>.</summary>
    public bool SpawnEffectsAsChild;
    public bool IgnoreSound;
    public bool UseBones;
    public PexaHumanBodyBones Bone;
    public int Layer;

    public readonly bool Equals(ImpactEffectCreateRequest other) =>
        Target == other.Target
        && Start == other.Start
        && EffectPresetId == other.EffectPresetId
        && Duration == other.Duration
        && Direction == other.Direction
        && AssociatedWithEntity == other.AssociatedWithEntity
        && IgnoreSound == other.IgnoreSound;

    public override readonly bool Equals(object? other) =>
        other is ImpactEffectCreateRequest request && Equals(request);

    public override readonly int GetHashCode() =>
        Target.Index
        ^ (int)Start.Raw
        ^ EffectPresetId.GetHashCode()
        ^ (int)Duration
        ^ AssociatedWithEntity.Index
        ^ Direction.GetHashCode()
        ^ (IgnoreSound ? 1 : 0);
}
