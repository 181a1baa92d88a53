using System.Numerics;
using Engine.Entities;
using Engine.Netcode;

namespace Engine.Transforms;

/// <summary>The position, rotation and scale of an entity, relative to its <see cref="Parent"/>, or in the world if it
/// has none.</summary>
[Sync]
public struct LocalTransform(Vector3 position, Quaternion rotation, float scale = 1) : IComponent
{
    [Sync(Quantization = 1000)]
    public Vector3 Position = position;

    [Sync(Quantization = 1000)]
    public float Scale = scale;

    [Sync(Quantization = 10_000)]
    public Quaternion Rotation = rotation;

    public static LocalTransform Identity => new(Vector3.Zero, Quaternion.Identity);

    public static LocalTransform At(Vector3 position) => new(position, Quaternion.Identity);

    public readonly Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public readonly Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public readonly Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public readonly RigidTransform Rigid => new(Rotation, Position);

    public readonly Vector3 TransformPoint(Vector3 point) => Vector3.Transform(point * Scale, Rotation) + Position;

    public readonly Vector3 TransformDirection(Vector3 direction) => Vector3.Transform(direction, Rotation);

    public readonly Vector3 InverseTransformPoint(Vector3 point) =>
        Vector3.Transform(point - Position, Quaternion.Inverse(Rotation)) / Scale;

    /// <summary>Converts a transform relative to this one to the space that this one is in.</summary>
    public readonly LocalTransform Apply(in LocalTransform child) =>
        new(TransformPoint(child.Position), Rotation * child.Rotation, Scale * child.Scale);

    public readonly Matrix4x4 ToMatrix()
    {
        var matrix = Matrix4x4.CreateFromQuaternion(Rotation);
        matrix.X *= Scale;
        matrix.Y *= Scale;
        matrix.Z *= Scale;
        matrix.Translation = Position;
        return matrix;
    }
}

/// <summary>The entity that this one is attached to.</summary>
public struct Parent(Entity value) : IComponent
{
    public Entity Value = value;
}

/// <summary>The transform in the world, as a matrix for row vectors. <see cref="LocalToWorldSystem"/> writes it once
/// per frame. Use <see cref="WorldTransforms.WorldMatrix"/> where it is needed at once.</summary>
public struct LocalToWorld(Matrix4x4 value) : IComponent
{
    public Matrix4x4 Value = value;

    public readonly Vector3 Position => Value.Translation;
    public readonly Vector3 Right => Vector3.Normalize(new Vector3(Value.M11, Value.M12, Value.M13));
    public readonly Vector3 Up => Vector3.Normalize(new Vector3(Value.M21, Value.M22, Value.M23));
    public readonly Vector3 Forward => Vector3.Normalize(new Vector3(Value.M31, Value.M32, Value.M33));

    public readonly Quaternion Rotation
    {
        get
        {
            var right = Right;
            var up = Up;
            var forward = Forward;
            return Quaternion.Normalize(
                Quaternion.CreateFromRotationMatrix(
                    new Matrix4x4(
                        right.X,
                        right.Y,
                        right.Z,
                        0,
                        up.X,
                        up.Y,
                        up.Z,
                        0,
                        forward.X,
                        forward.Y,
                        forward.Z,
                        0,
                        0,
                        0,
                        0,
                        1
                    )
                )
            );
        }
    }
}
