using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;

namespace Engine.Transforms;

/// <summary>Draws an entity between its transform at the start of the last tick and its current one, so that it moves
/// evenly at any frame rate. Only <see cref="InterpolationSystem"/> writes its world matrix.</summary>
public struct Interpolation : IComponent
{
    public RigidTransform InterpolationFromTransform;
    public byte InterpolationSkipping;
    public byte DefaultByte;

    /// <summary>1 interpolates. Any other value draws the current transform.</summary>
    public byte InterpolatePosition,
        InterpolateRotation;

    /// <summary>On a client, after a replay has moved the entity: the offset and rotation with which it is still
    /// drawn.</summary>
    public RigidTransform? Correction;

    /// <summary>Interpolates an entity that has just been made. There is no last tick yet, so it is drawn where it is until
    /// the next one.</summary>
    public static Interpolation OfNewEntity =>
        new()
        {
            InterpolatePosition = 1,
            InterpolateRotation = 1,
            InterpolationSkipping = 3,
        };

    /// <summary>Draws the new transform at once. Call it after teleporting the entity.</summary>
    public void SkipNextInterpolation() => InterpolationSkipping |= 3;

    public void SkipNextPositionInterpolation() => InterpolationSkipping |= 1;

    public void SkipNextRotationInterpolation() => InterpolationSkipping |= 2;

    public readonly bool ShouldSkipNextPositionInterpolation() => (InterpolationSkipping & 1) != 0;

    public readonly bool ShouldSkipNextRotationInterpolation() => (InterpolationSkipping & 2) != 0;

    /// <summary>An entity that moved further than this many metres in a tick was teleported, and isn't drawn in
    /// between.</summary>
    const float TeleportDistance = 4;

    public readonly LocalTransform Blend(in LocalTransform now, float t)
    {
        var blended = Between(now, t);
        return Correction is { } correction
            ? new LocalTransform(blended.Position + correction.pos, correction.rot * blended.Rotation, blended.Scale)
            : blended;
    }

    readonly LocalTransform Between(in LocalTransform now, float t)
    {
        var from = InterpolationFromTransform;
        if (Vector3.DistanceSquared(from.pos, now.Position) > TeleportDistance * TeleportDistance)
            return now;
        return new LocalTransform(
            InterpolatePosition == 1 && !ShouldSkipNextPositionInterpolation()
                ? from.pos + (now.Position - from.pos) * t
                : now.Position,
            InterpolateRotation == 1 && !ShouldSkipNextRotationInterpolation()
                ? Rotations.Slerp(from.rot, now.Rotation, t)
                : now.Rotation,
            now.Scale
        );
    }
}

/// <summary>Remembers where everything starts. It runs first in each tick that is simulated for the first
/// time.</summary>
[InGroup<PredictedFixedStepGroup>(First = true)]
[Before<PhysicsGroup>]
[RunsIn(WorldKind.Client | WorldKind.Local)]
public sealed class InterpolationRememberTransformSystem : SystemBase
{
    public struct Singleton : IComponent
    {
        public float InterpolationDeltaTime;
        public double LastTimeRememberedInterpolationTransforms;
    }

    Query interpolated = null!;

    protected override void OnCreate()
    {
        World.Create(new Singleton());
        Require<Singleton>();
        Require<NetworkTime>();
        Require(interpolated = Query().All<LocalTransform, Interpolation>(), "something that is drawn between ticks");
    }

    protected override void OnUpdate()
    {
        if (!World.Singleton<NetworkTime>().IsFirstTimeFullyPredictingTick)
            return;
        World.Singleton<Singleton>() = new Singleton
        {
            InterpolationDeltaTime = DeltaTime,
            LastTimeRememberedInterpolationTransforms = Elapsed,
        };
        foreach (var chunk in interpolated.Chunks)
        {
            var transforms = chunk.Span<LocalTransform>();
            var interpolations = chunk.Span<Interpolation>();
            for (var i = 0; i < transforms.Length; i++)
            {
                interpolations[i].InterpolationFromTransform = transforms[i].Rigid;
                interpolations[i].InterpolationSkipping = interpolations[i].DefaultByte;
            }
        }
    }
}

/// <summary>Writes the world matrices of everything that is drawn between two ticks, in each frame.</summary>
[InGroup<TransformGroup>]
[Before<LocalToWorldSystem>]
[RunsIn(WorldKind.Client | WorldKind.Local)]
public sealed class InterpolationSystem : SystemBase
{
    Query interpolated = null!;

    protected override void OnCreate()
    {
        Require<InterpolationRememberTransformSystem.Singleton>();
        Require(
            interpolated = Query().All<Interpolation, LocalTransform, LocalToWorld>(),
            "something that is drawn between ticks"
        );
    }

    protected override void OnUpdate()
    {
        var last = World.Singleton<InterpolationRememberTransformSystem.Singleton>();
        if (last.InterpolationDeltaTime == 0 || last.LastTimeRememberedInterpolationTransforms <= 0)
            return;
        var ahead = (float)(Elapsed - last.LastTimeRememberedInterpolationTransforms) / last.InterpolationDeltaTime;
        ahead = float.IsNaN(ahead) ? 1 : Math.Clamp(ahead, 0, 1);
        foreach (var chunk in interpolated.Chunks)
        {
            var interpolations = chunk.Span<Interpolation>();
            var transforms = chunk.Span<LocalTransform>();
            var matrices = chunk.Span<LocalToWorld>();
            for (var i = 0; i < transforms.Length; i++)
                matrices[i].Value = interpolations[i].Blend(transforms[i], ahead).ToMatrix();
        }
    }
}

/// <summary>For systems that correct interpolated transforms before others use them. It runs in each frame, right after
/// the interpolation.</summary>
[InGroup<TransformGroup>]
[After<InterpolationSystem>]
[Before<LocalToWorldSystem>]
public sealed class AfterInterpolationSystemGroup : SystemGroup;
