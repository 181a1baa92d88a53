namespace Pexa.Common.ImpactEffects;

/// <summary>Request for a short visual effect with a sound. Two requests count as the same effect if effect, start and
/// target are equal. Position and rotation are not compared, because they may differ when a tick is replayed.</summary>
public struct ImpactEffectCreateRequest : IComponent, IEquatable<ImpactEffectCreateRequest>
{
    public Entity Target;
    public NetworkTick Start;
    public Hash128 EffectPresetId;
    public Vector3 Position;
    public Quaternion Rotation;
    public float Speed;
    public Vector3 Direction;

    /// <summary>Duration in ticks; 0 stands for the duration of the effect's particles.</summary>
    public uint Duration;
    public Entity AssociatedWithEntity;
    public int PickupType;
    public int PickupSkinId;

    /// <summary>Whether the visual follows <see cref="Target"/>.</summary>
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
