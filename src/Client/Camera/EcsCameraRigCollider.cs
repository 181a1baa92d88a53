using Engine.Cameras;
using Engine.Maths;
using Engine.Physics;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Camera;

/// <summary>Keeps the hero in view and the camera out of solid bodies. When something hides the hero, the camera comes
/// closer, rises or steps aside, and it returns once the view is free. While this extension is disabled, the camera
/// keeps its last displacement.</summary>
public sealed class EcsCameraRigCollider : CameraExtension
{
    const float k_PrecisionSlush = 0.001f;

    /// <summary>Smaller differences, in metres, seconds or degrees, are ignored.</summary>
    const float Epsilon = 0.0001f;
    const QueryInteraction Solid = QueryInteraction.IgnoreTriggers;

    /// <summary>A camera with a blocked view tries positions that are higher by <see cref="RiseStep"/> degrees each, up
    /// to a view of <see cref="Steepest"/> degrees. A degree counts against it like <see cref="RiseCost"/> metres of
    /// distance.</summary>
    const float RiseStep = 6,
        Steepest = 72,
        RiseCost = 0.045f;

    /// <summary>Degrees by which the camera rises when no position has a free view.</summary>
    const float SeeThroughRise = 30;

    /// <summary>Metres of distance that the camera gives up to see all of the hero instead of half.</summary>
    const float HalfHiddenCost = 1.2f;
    static readonly Vector3 HeadToHips = new(0, 0.75f, 0);

    sealed class VcamExtraState
    {
        public Vector3 previousDisplacement;
        public bool targetObscured;

        /// <summary>Time of the rig, in seconds, at which the view was blocked; 0 while it is free.</summary>
        public double occlusionStartTime;
        public float m_SmoothedDistance;
        public double m_SmoothedTime;
    }

    /// <summary>Collision categories: those of the camera, those that block it, and which of these it sees
    /// through.</summary>
    public uint m_BelonogsTo = 1,
        m_CollideAgainst = 1,
        m_TransparentLayers;

    /// <summary>Metres that the camera keeps from its target at least. If an obstacle leaves less room, the target is
    /// seen through it.</summary>
    public float m_MinimumDistanceFromTarget = 0.1f;
    public bool m_AvoidObstacles = true;

    /// <summary>Seconds for which the view must be blocked before the camera reacts.</summary>
    public float m_MinimumOcclusionTime;
    public float m_CameraRadius = 0.1f;

    /// <summary>Seconds for which the camera stays as close as an obstacle forced it to come.</summary>
    public float m_SmoothingTime;

    /// <summary>Damping times in seconds: on the way back to the usual position, and on the way to a free
    /// view.</summary>
    public float m_Damping,
        m_DampingWhenOccluded;

    /// <summary>Degrees by which the camera rises at most to look over an obstacle.</summary>
    public float m_LargestRise = 48;

    /// <summary>Metres from the target. The camera would rather rise than come closer than this.</summary>
    public float m_CloseUp = 3.4f;

    /// <summary>Metres to either side of the camera. An obstacle is ignored if the target can be seen from both
    /// sides.</summary>
    public float m_SlimWidth = 1;

    /// <summary>Metres from the target at which a shot gets the best quality; 0 rates all distances alike.</summary>
    public float m_OptimalTargetDistance;

    readonly VcamExtraState _extra = new();
    readonly List<DistanceHit> _touched = new(5);
    World? _world;
    float _lastRise;

    CollisionFilter CameraCollisionFilter => new(m_BelonogsTo, m_CollideAgainst & ~m_TransparentLayers);

    public void SetUp(World world) => _world = world;

    protected override void AfterStage(RigCamera camera, CameraStage stage, ref CameraState state, float delta)
    {
        if (_world == null || stage == CameraStage.Noise)
            return;
        if (!IsRunning)
        {
            if (!camera.PreviousStateIsValid)
                _extra.previousDisplacement = default;
            if (stage == CameraStage.Body)
                state.PositionCorrection += _extra.previousDisplacement;
            return;
        }
        if (!_world.TrySingleton(out PhysicsWorld physics))
        {
            Log.Once(
                LogLevel.Error,
                "Cant find singleton entity with component PhysicsWorldSingleton or physics bodies is not created."
            );
            return;
        }
        if (stage == CameraStage.Body)
            AvoidObstacles(camera, physics, ref state, delta);
        else
            RateShot(physics, ref state);
    }

    void AvoidObstacles(RigCamera camera, PhysicsWorld physics, ref CameraState state, float delta)
    {
        _extra.targetObscured = false;
        if (!m_AvoidObstacles)
            return;
        var turn = Euler.Zxy(state.PositionDampingBypass * Euler.ToRadians);
        var before = Vector3.Transform(_extra.previousDisplacement, turn);
        _extra.previousDisplacement = before;
        var position = state.CorrectedPosition;
        var shift = PreserveLineOfSight(physics, state);
        if (m_MinimumOcclusionTime > Epsilon)
        {
            if (IsAlmostZero(shift))
                _extra.occlusionStartTime = 0;
            else
            {
                if (_extra.occlusionStartTime <= 0)
                    _extra.occlusionStartTime = camera.Time;
                if (camera.Time - _extra.occlusionStartTime < m_MinimumOcclusionTime)
                    shift = before;
            }
        }
        if (m_SmoothingTime > Epsilon && state.LookAt is { } target)
        {
            var toCamera = position + shift - target;
            var distance = toCamera.Length();
            if (distance > Epsilon)
            {
                if (!IsAlmostZero(shift))
                    UpdateDistanceSmoothing(distance, camera.Time);
                shift += toCamera / distance * (ApplyDistanceSmoothing(distance, camera.Time) - distance);
            }
        }
        if (IsAlmostZero(shift))
            ResetDistanceSmoothing(camera.Time);
        shift += RespectCameraRadius(physics, position + shift, state.LookAt ?? position + shift);
        if (delta >= 0 && camera.PreviousStateIsValid)
        {
            var time = shift.LengthSquared() > before.LengthSquared() ? m_DampingWhenOccluded : m_Damping;
            shift = before + Damping.Damp(shift - before, time, delta);
        }
        _extra.previousDisplacement = shift;
        state.PositionCorrection += shift;
    }

    /// <summary>Returns the displacement from which the camera sees its target: above the obstacle if the camera may
    /// rise so far, in front of it if there is room, else through it.</summary>
    Vector3 PreserveLineOfSight(PhysicsWorld physics, in CameraState state)
    {
        if (state.LookAt is not { } target || m_CollideAgainst == 0 || m_CollideAgainst == m_TransparentLayers)
            return Vector3.Zero;
        var camera = state.CorrectedPosition;
        var toCamera = camera - target;
        var distance = toCamera.Length();
        var steepness = MathF.Asin(Math.Clamp(toCamera.Y / Math.Max(distance, Epsilon), -1, 1)) * Euler.ToDegrees;
        var best = PullCameraInFrontOfNearestObstacle(physics, camera, target);
        var bestRise = 0f;
        var bestScore = Rate(best, 0);
        var axis = Vector3.Cross(toCamera, Vector3.UnitY).NormalizeOrZero();
        for (var rise = RiseStep; rise <= m_LargestRise && steepness + rise <= Steepest; rise += RiseStep)
        {
            if (bestScore > distance - RiseCost * rise)
                break; // no higher position can score better
            var risen = Risen(rise);
            var shift = risen - camera + PullCameraInFrontOfNearestObstacle(physics, risen, target);
            var score = Rate(shift, rise);
            if (score > bestScore)
            {
                best = shift;
                bestScore = score;
                bestRise = rise;
            }
        }
        if (Vector3.Distance(camera + best, target) < m_MinimumDistanceFromTarget)
        {
            bestRise = Math.Clamp(Steepest - steepness, 0, SeeThroughRise);
            best = Risen(bestRise) - camera;
        }
        _lastRise = bestRise;
        return best;

        Vector3 Risen(float degrees) =>
            target + Vector3.Transform(toCamera, Rotations.About(axis, degrees * Euler.ToRadians));

        // Scores a position by its distance from the target in metres, less penalties. The last choice gets a bonus, so
        // that the camera doesn't flicker between two positions.
        float Rate(Vector3 shift, float rise)
        {
            var distanceLeft = Vector3.Distance(camera + shift, target);
            var isHalfHidden = physics.CastRay(target - HeadToHips, camera + shift, CameraCollisionFilter, Solid);
            return distanceLeft
                - RiseCost * rise
                - 3 * Math.Max(0, m_CloseUp - distanceLeft)
                - (isHalfHidden ? HalfHiddenCost : 0)
                + (rise == _lastRise ? 0.3f : 0);
        }
    }

    Vector3 PullCameraInFrontOfNearestObstacle(PhysicsWorld physics, Vector3 camera, Vector3 target)
    {
        var toCamera = camera - target;
        var distance = toCamera.Length();
        if (distance <= Epsilon)
            return Vector3.Zero;
        var closest = Math.Max(m_MinimumDistanceFromTarget, Epsilon);
        if (distance < closest + Epsilon)
            return toCamera / distance * (closest - distance);
        if (!physics.CastRay(target, camera, CameraCollisionFilter, out var hit, Solid))
            return Vector3.Zero;
        // A slim obstacle is ignored. At the end of a wall the camera steps aside.
        var aside = Vector3.Cross(toCamera, Vector3.UnitY).NormalizeOrZero() * m_SlimWidth;
        var isFreeAside = !physics.CastRay(target, camera + aside, CameraCollisionFilter, Solid);
        var isFreeOpposite = !physics.CastRay(target, camera - aside, CameraCollisionFilter, Solid);
        return (isFreeAside, isFreeOpposite) switch
        {
            (true, true) => Vector3.Zero,
            (true, false) => aside,
            (false, true) => -aside,
            _ => hit.Position - camera,
        };
    }

    Vector3 RespectCameraRadius(PhysicsWorld physics, Vector3 camera, Vector3 target)
    {
        if (m_CameraRadius < Epsilon || m_CollideAgainst == 0)
            return Vector3.Zero;
        var direction = camera - target;
        var distance = direction.Length();
        if (distance > Epsilon)
            direction /= distance;
        _touched.Clear();
        physics.OverlapSphere(camera, m_CameraRadius, CameraCollisionFilter, _touched, Solid);
        var moved = camera;
        for (var i = 0; i < _touched.Count; i++)
        {
            if (distance > m_MinimumDistanceFromTarget)
            {
                direction = moved - target;
                if (direction.Length() is var length && length > Epsilon)
                    direction /= length;
            }
            if (!physics.ClosestPoint(moved, m_CameraRadius, CameraCollisionFilter, out var surface, Solid))
                continue;
            var side = MathHelper.Angle(direction, surface.SurfaceNormal) > 90 ? 1 : -1;
            moved = surface.Position + surface.SurfaceNormal * (side * m_CameraRadius);
        }
        var shift = moved - camera;
        if (distance <= Epsilon || m_MinimumDistanceFromTarget <= Epsilon)
            return shift;
        var closest = Math.Max(m_MinimumDistanceFromTarget, m_CameraRadius) + k_PrecisionSlush;
        return (moved - target).Length() < closest ? target - camera + direction * closest : shift;
    }

    void UpdateDistanceSmoothing(float distance, double time)
    {
        if (_extra.m_SmoothedDistance == 0 || distance <= _extra.m_SmoothedDistance)
        {
            _extra.m_SmoothedDistance = distance;
            _extra.m_SmoothedTime = time;
        }
    }

    float ApplyDistanceSmoothing(float distance, double time) =>
        _extra.m_SmoothedTime != 0 && time - _extra.m_SmoothedTime < m_SmoothingTime
            ? Math.Min(distance, _extra.m_SmoothedDistance)
            : distance;

    void ResetDistanceSmoothing(double time)
    {
        if (time - _extra.m_SmoothedTime >= m_SmoothingTime)
        {
            _extra.m_SmoothedDistance = 0;
            _extra.m_SmoothedTime = 0;
        }
    }

    void RateShot(PhysicsWorld physics, ref CameraState state)
    {
        _extra.targetObscured = IsTargetOffscreen(state) || CheckForTargetObstructions(physics, state);
        if (_extra.targetObscured)
            state.ShotQuality *= 0.2f;
        if (!IsAlmostZero(_extra.previousDisplacement))
            state.ShotQuality *= 0.8f;
        if (m_OptimalTargetDistance <= 0 || state.LookAt is not { } target)
            return;
        var distance = (target - state.CorrectedPosition).Length();
        var best = m_OptimalTargetDistance;
        var boost =
            distance <= best
                ? Math.Max(0, (distance - best / 2) / (best / 2))
                : Math.Max(0, 1 - (distance - best) / (3 * best));
        state.ShotQuality *= 1 + 0.2f * boost;
    }

    bool CheckForTargetObstructions(PhysicsWorld physics, in CameraState state) =>
        state.LookAt is { } target
        && (
            (target - state.CorrectedPosition).Length() < Math.Max(m_MinimumDistanceFromTarget, Epsilon)
            || physics.CastRay(state.CorrectedPosition, target, CameraCollisionFilter, Solid)
        );

    public static bool IsTargetOffscreen(in CameraState state)
    {
        if (state.LookAt is not { } target)
            return false;
        var localTarget = Vector3.Transform(
            target - state.CorrectedPosition,
            Quaternion.Inverse(state.CorrectedOrientation)
        );
        var lens = state.Lens;
        if (lens.OrthographicSize > 0)
            return MathF.Abs(localTarget.Y) > lens.OrthographicSize
                || MathF.Abs(localTarget.X) > lens.OrthographicSize * lens.Aspect;
        var half = lens.FieldOfView / 2;
        if (MathHelper.Angle(localTarget with { X = 0 }, Vector3.UnitZ) > half)
            return true;
        var side = MathF.Atan(MathF.Tan(half * Euler.ToRadians) * lens.Aspect) * Euler.ToDegrees;
        return MathHelper.Angle(localTarget with { Y = 0 }, Vector3.UnitZ) > side;
    }

    static bool IsAlmostZero(Vector3 vector) => vector.LengthSquared() < 1e-8f;
}
