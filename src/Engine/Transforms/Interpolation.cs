using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Netcode;

namespace Engine.Transforms;

/// <summary>The entity is drawn between its place at the start of the last tick and its place now, so that it moves evenly at
/// any frame rate. Alone <see cref="InterpolationSystem"/> writes its world matrix.</summary>
public struct Interpolation : IComponent
{
    public RigidTransform InterpolationFromTransform;
    public byte InterpolationSkipping;
    public byte DefaultByte;

    /// <summary>1 blends; all else draws the place as it is.</summary>
    public byte InterpolatePosition,
        InterpolateRotation;

    /// <summary>On a client: how far from its place, and turned how, it is still drawn after a replay has moved it.</summary>
    public RigidTransform? Correction;

    /// <summary>After a jump to another place: draws that at once.</summary>
    public void SkipNextInterpolation() => InterpolationSkipping |= 3;

    public void SkipNextPositionInterpolation() => InterpolationSkipping |= 1;

    public void SkipNextRotationInterpolation() => InterpolationSkipping |= 2;

    public readonly bool ShouldSkipNextPositionInterpolation() => (InterpolationSkipping & 1) != 0;

    public readonly bool ShouldSkipNextRotationInterpolation() => (InterpolationSkipping & 2) != 0;

    /// <summary>Metres in a tick; who came farther was put there, and is not to be seen on the way.</summary>
    const float Jump = 4;

    public readonly LocalTransform Blend(in LocalTransform now, float t)
    {
        var place = Between(now, t);
        return Correction is { } kept
            ? new LocalTransform(place.Position + kept.pos, kept.rot * place.Rotation, place.Scale)
            : place;
    }

    readonly LocalTransform Between(in LocalTransform now, float t)
    {
        var from = InterpolationFromTransform;
        if (Vector3.DistanceSquared(from.pos, now.Position) > Jump * Jump)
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

/// <summary>First in a tick that is simulated for the first time: remembers where everything starts.</summary>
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
            var places = chunk.Span<LocalTransform>();
            var memories = chunk.Span<Interpolation>();
            for (var i = 0; i < places.Length; i++)
            {
                memories[i].InterpolationFromTransform = places[i].Rigid;
                memories[i].InterpolationSkipping = memories[i].DefaultByte;
            }
        }
    }
}

/// <summary>Each frame: writes the world matrices of all that is drawn between two ticks.</summary>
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
            var memories = chunk.Span<Interpolation>();
            var places = chunk.Span<LocalTransform>();
            var matrices = chunk.Span<LocalToWorld>();
            for (var i = 0; i < places.Length; i++)
                matrices[i].Value = memories[i].Blend(places[i], ahead).ToMatrix();
        }
    }
}

/// <summary>Each frame, right after the blend: corrects what was blended, before other things are placed by it.</summary>
[InGroup<TransformGroup>]
[After<InterpolationSystem>]
[Before<LocalToWorldSystem>]
public sealed class AfterInterpolationSystemGroup : SystemGroup;
