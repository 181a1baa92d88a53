namespace Pexa.Common.LevelManagement.Bounds;

public enum BoundColliderType
{
    Box,
    Sphere,
}

/// <summary>The shape of a zone: a box from <see cref="Min"/> to <see cref="Max"/>, or a sphere with its centre in
/// <see cref="Min"/> and its radius in the X of <see cref="Max"/>.</summary>
public struct BoundCollider
{
    public BoundColliderType Type;
    public Vector3 Min;
    public Vector3 Max;

    public readonly bool IsInside(Vector3 point) =>
        Type switch
        {
            BoundColliderType.Box => IsInBox(point),
            BoundColliderType.Sphere => IsInSphere(point),
            _ => throw new ArgumentOutOfRangeException(nameof(Type), Type, null),
        };

    public readonly bool IsInBox(Vector3 point) =>
        Min.X < point.X && point.X < Max.X && Min.Y < point.Y && point.Y < Max.Y && Min.Z < point.Z && point.Z < Max.Z;

    public readonly bool IsInSphere(Vector3 point) => Vector3.DistanceSquared(Min, point) < Max.X * Max.X;

    public void MoveToPosition(Vector3 offset)
    {
        if (Type is not (BoundColliderType.Box or BoundColliderType.Sphere))
            return;
        Min += offset;
        if (Type == BoundColliderType.Box)
            Max += offset;
    }
}
