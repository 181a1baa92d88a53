namespace Pexa.Common.MovingPlatform;

/// <summary>On a platform: an entity that is carried along, and its offset from the platform's position.</summary>
[Sync]
public struct MovingPlatformChilds : IBufferElement, IEquatable<MovingPlatformChilds>
{
    public Entity Entity;
    public Vector3 Offset;

    public readonly bool Equals(MovingPlatformChilds other) => Entity == other.Entity && Offset == other.Offset;

    public override readonly bool Equals(object? other) => other is MovingPlatformChilds child && Equals(child);

    public override readonly int GetHashCode() => HashCode.Combine(Entity, Offset);

    public static bool operator ==(in MovingPlatformChilds a, in MovingPlatformChilds b) => a.Equals(b);

    public static bool operator !=(in MovingPlatformChilds a, in MovingPlatformChilds b) => !a.Equals(b);
}
