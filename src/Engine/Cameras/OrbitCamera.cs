using System.Numerics;
using Engine.Maths;
using Engine.Scenes;
using Engine.Transforms;

namespace Engine.Cameras;

/// <summary>A ring around what an <see cref="OrbitCamera"/> follows. The camera moves between three of them.</summary>
public sealed class OrbitRing(float height, float radius)
{
    /// <summary>Height above the point that the camera circles around.</summary>
    public float Height = height;
    public float Radius = radius;
    public CameraNoise Noise = new();

    /// <summary>Degrees above the horizon, as seen from the point that the camera circles around.</summary>
    public float Pitch => MathF.Atan2(Height, Radius) * Euler.ToDegrees;
    public float Distance => MathF.Sqrt(Height * Height + Radius * Radius);
}

/// <summary>Circles around the object that it follows, as the player steers it, and looks at an object, which may be
/// another one. It lags behind a little, looks ahead a little, and shows more when the object is fast. When nobody
/// steers, it turns by itself towards the direction in which the object moves.</summary>
public sealed class OrbitCamera : RigCamera
{
    /// <summary>Whoever moves this far in a step was teleported. The view then starts anew behind them.</summary>
    const float TeleportDistance = 4;

    float yaw,
        pitch,
        steered,
        speed,
        widening,
        fallPitch,
        extraHeight,
        lostShare;
    Vector3 center,
        behind,
        velocity,
        ahead,
        lastTarget,
        lastPosition;
    SceneObject? lookedAt;

    /// <summary>Seconds until the view has turned to a new target.</summary>
    float turnLeft;
    bool stoodStill,
        wasWatching;

    /// <summary>The top, middle and bottom ring.</summary>
    public OrbitRing[] Rings = [new(4.2f, 2.7f), new(1.25f, 4.7f), new(-0.45f, 2.8f)];

    /// <summary>Heights above the position of an object: of the point that the camera circles around, and of the point
    /// that it looks at and that nothing may hide.</summary>
    public float OrbitHeight = 0.8f,
        LookHeight = 1.35f;

    /// <summary>Damping times in seconds, for movement along the ground and upwards, and the greatest distance that the
    /// camera lags behind.</summary>
    public float TrailTime = 0.26f,
        LiftTime = 0.42f,
        LongestTrail = 1.1f;

    /// <summary>When somebody falls faster than this, the camera doesn't follow them down until they are this many
    /// metres below.</summary>
    public float FallSpeed = 15,
        LongestFall = 7;

    /// <summary>The greatest speed of the camera in metres per second. It may be faster while the player turns it, and
    /// after a cut.</summary>
    public float TopSpeed = 11.5f;

    /// <summary>If the camera is more than this many metres behind, it exceeds <see cref="TopSpeed"/> to catch
    /// up.</summary>
    public float FarthestBack = 3.5f;

    /// <summary>How far below the <see cref="RigCamera.LostGroundHeight"/> the camera looks when somebody falls
    /// there.</summary>
    public float DeepestLook = 1.5f;

    /// <summary>The camera looks at where the object will be in this many seconds, but no further ahead than this
    /// distance.</summary>
    public float LookAheadTime = 0.1f,
        LongestLookAhead = 0.9f;

    /// <summary>Between these two speeds the view widens, by up to this many degrees and this share of the
    /// distance.</summary>
    public float CalmSpeed = 6,
        WildSpeed = 15,
        WideAngle = 9,
        WideDistance = 0.16f;

    /// <summary>Seconds without steering after which the camera turns by itself, and its speed when the object runs
    /// straight to the side, in degrees per second. It helps those who play by keys alone; whoever has a mouse in hand
    /// wants the view to stay.</summary>
    public float HelpDelay = 30,
        HelpSpeed = 55;

    /// <summary>How far above another object the camera rises to see it from below.</summary>
    public float OverEdge = 2.5f;

    /// <summary>Seconds in which the view turns to another target, such as the one who defeated the hero.</summary>
    public float RetargetTime = 0.7f;

    /// <summary>The fastest turn to the side of a camera that stands still and watches another object, in degrees per
    /// second. Someone who runs by below it would else whirl the view round.</summary>
    public float FastestPan = 150;

    /// <summary>The pitch to which the view returns, in degrees.</summary>
    public float RestPitch = 15;

    public float Yaw => yaw;
    public float Pitch => pitch;

    /// <summary>Seconds since the player last turned the camera; infinite if they never have.</summary>
    public float SinceSteered { get; set; } = float.PositiveInfinity;

    /// <summary>Turns the camera around the followed object towards a position. The distance stays as it is.</summary>
    public override void ForceCameraPosition(Vector3 position, Quaternion rotation)
    {
        if (Follow == null)
            return;
        var middle = Follow.World.Position + Vector3.UnitY * OrbitHeight;
        var to = position - middle;
        var from = PreviousStateIsValid ? State.CorrectedPosition - middle : -Direction(yaw, pitch);
        yaw = Rotations.Positive(yaw + Heading(to) - Heading(from));
        pitch = ClampPitch(pitch + Elevation(to) - Elevation(from));
    }

    /// <inheritdoc />
    public override void ViewFromBehind(Quaternion facing)
    {
        yaw = Rotations.Positive(facing.Yaw());
        pitch = RestPitch;
    }

    protected override void Compose(CameraStage stage, ref CameraState state, float delta)
    {
        if (Follow == null)
            return;
        switch (stage)
        {
            case CameraStage.Body:
                Track(Follow.World.Position + Vector3.UnitY * OrbitHeight, delta);
                Turn(ref state, delta);
                var distance = DistanceAt(pitch) * (1 + widening * WideDistance);
                state.RawPosition = center - behind - Direction(yaw, pitch + fallPitch) * distance;
                state.LookAt = PointOf(LookAt ?? Follow);
                // After falling into a pit, the camera rises to look at the others over its edge, and not through the
                // ground.
                var below = StandsStill && !IsOnFollowed ? state.LookAt.Value.Y + OverEdge - state.RawPosition.Y : 0;
                extraHeight += Damping.Damp(Math.Max(0, below) - extraHeight, 0.5f, delta);
                state.RawPosition.Y += extraHeight;
                break;
            case CameraStage.Aim:
                KeepToTopSpeed(ref state, delta);
                state.RawOrientation = Rotations.Look(ViewDirection(state, delta), state.RawOrientation);
                state.Lens.FieldOfView += widening * WideAngle;
                break;
            case CameraStage.Noise:
                var (upper, lower, share) = Between(pitch);
                (share < 0.5f ? lower : upper).Noise.Apply(ref state, delta);
                break;
        }
    }

    /// <summary>Lets the camera follow the target, and measures how fast that is.</summary>
    void Track(Vector3 target, float delta)
    {
        var moved = target - center;
        center = target;
        var isRevived = stoodStill && !StandsStill;
        stoodStill = StandsStill;
        if (!PreviousStateIsValid || isRevived || moved.LengthSquared() > TeleportDistance * TeleportDistance)
        {
            PreviousStateIsValid = false;
            ViewFromBehind(Follow!.World.Rotation);
            behind = velocity = ahead = default;
            widening = speed = fallPitch = extraHeight = lostShare = 0;
            return;
        }
        if (delta <= 0)
            return;
        if (StandsStill)
        {
            behind += moved;
            velocity = default;
            return;
        }
        var left = behind + moved;
        behind.X = Damping.Trail(behind.X, moved.X, TrailTime, delta);
        behind.Z = Damping.Trail(behind.Z, moved.Z, TrailTime, delta);
        var trail = behind.Horizontal().Length();
        if (trail > LongestTrail)
        {
            behind.X = behind.X * LongestTrail / trail;
            behind.Z = behind.Z * LongestTrail / trail;
        }
        // During a deep fall the camera watches from above, and catches up after the landing.
        behind.Y =
            velocity.Y < -FallSpeed
                ? Math.Max(behind.Y + moved.Y, -LongestFall)
                : Math.Min(
                    Damping.Trail(behind.Y, moved.Y, LiftTime * (1 - Math.Min(0, behind.Y) * 0.2f), delta),
                    LongestTrail
                );
        // When somebody falls out of the level, the camera gradually stops following.
        lostShare += Damping.Damp((LostGroundHeight == null ? 0 : 1) - lostShare, 0.5f, delta);
        behind = Vector3.Lerp(behind, left, lostShare);
        if (LostGroundHeight is { } ground)
            behind.Y = Math.Min(behind.Y, center.Y - OrbitHeight - ground);

        velocity += Damping.Damp(moved / delta - velocity, 0.25f, delta);
        speed = velocity.Horizontal().Length();
        var lead = velocity.Horizontal() * LookAheadTime;
        var leadLength = lead.Length();
        if (leadLength > LongestLookAhead)
            lead *= LongestLookAhead / leadLength;
        ahead += Damping.Damp(lead - ahead, 0.8f, delta);
        var wild = Math.Clamp((velocity.Length() - CalmSpeed) / (WildSpeed - CalmSpeed), 0, 1);
        widening += Damping.Damp(wild - widening, 1.2f, delta);
        // During a long fall the camera looks from higher up, so that the ground is seen before the landing.
        fallPitch += Damping.Damp(Math.Clamp((-velocity.Y - 9) * 1.5f, 0, 16) - fallPitch, 0.9f, delta);
    }

    /// <summary>Turns the camera as the player steers it, or by itself after a while.</summary>
    void Turn(ref CameraState state, float delta)
    {
        var before = yaw;
        var right = 0f;
        var up = 0f;
        for (var i = 0; i < Object.Behaviours.Count; i++)
        {
            if (
                Object.Behaviours[i] is not { IsRunning: true } behaviour
                || behaviour is not IAxisInputProvider provider
            )
                continue;
            right += provider.GetAxisValue(0, delta);
            up += provider.GetAxisValue(1, delta);
        }
        steered = new Vector2(right, up).Length();
        SinceSteered = steered > 0 ? 0 : SinceSteered + delta;
        yaw += right;
        pitch = ClampPitch(pitch - up);
        if (SinceSteered > HelpDelay && speed > 1 && IsOnFollowed)
        {
            var ease = Math.Min(1, SinceSteered - HelpDelay);
            var side = Vector3.Dot(velocity, Direction(yaw + 90, 0));
            yaw += side / CalmSpeed * HelpSpeed * ease * delta;
            pitch += Damping.Damp(RestPitch - pitch, 5, delta) * ease;
        }
        yaw = Rotations.Positive(yaw);
        state.PositionDampingBypass = new Vector3(0, yaw - before, 0);
    }

    /// <summary>Limits the camera's speed. When the followed object is hurled away, it is ahead of the camera for a
    /// moment. When something pushes the camera aside, it moves without a jerk.</summary>
    void KeepToTopSpeed(ref CameraState state, float delta)
    {
        var movement = state.CorrectedPosition - lastPosition;
        var length = movement.Length();
        var catchUp = Math.Max(0, length - FarthestBack) * 4;
        var longest = (TopSpeed + catchUp) * delta + steered * Euler.ToRadians * DistanceAt(pitch);
        if (PreviousStateIsValid && length > longest)
            state.PositionCorrection -= movement * (1 - longest / length);
        lastPosition = state.CorrectedPosition;
    }

    /// <summary>Returns the direction in which the camera looks. When its target is suddenly another one, the view
    /// turns there gradually.</summary>
    Vector3 ViewDirection(in CameraState state, float delta)
    {
        var target = state.LookAt!.Value;
        if (LostGroundHeight is { } ground && !StandsStill)
            target.Y = Math.Max(target.Y, ground - DeepestLook);
        if (IsOnFollowed)
        {
            // Close to the object, looking ahead as far as usual would push it out of the picture.
            target += ahead * Math.Min(1, Vector3.Distance(target, state.CorrectedPosition) / Rings[1].Distance);
            // The view lags behind like the camera, so that a quick leap aside doesn't swing it round.
            var trail = behind.Horizontal();
            target -= trail * (LongestTrail / Math.Max(trail.Length(), LongestTrail));
        }
        var isWatching = PreviousStateIsValid && StandsStill && !IsOnFollowed;
        if (!PreviousStateIsValid)
            turnLeft = 0;
        else if (
            lookedAt != LookAt
            || isWatching != wasWatching
            || (target - lastTarget).LengthSquared() > TeleportDistance * TeleportDistance
        )
            turnLeft = RetargetTime;
        wasWatching = isWatching;
        lookedAt = LookAt;
        lastTarget = target;
        var wanted = target - state.CorrectedPosition;
        if (turnLeft <= 0 && !isWatching)
            return wanted;

        var view = state.RawOrientation.Forward();
        var right = Rotations.Positive(Heading(wanted) - Heading(view) + 180) - 180;
        var up = Elevation(wanted) - Elevation(view);
        if (turnLeft <= 0)
            return Direction(
                Heading(view) + Math.Clamp(right, -FastestPan * delta, FastestPan * delta),
                -Elevation(wanted)
            );

        var done = Ease(1 - turnLeft / RetargetTime);
        turnLeft = Math.Max(0, turnLeft - delta);
        var share = (Ease(1 - turnLeft / RetargetTime) - done) / (1 - done);
        return Direction(Heading(view) + right * share, -(Elevation(view) + up * share));
    }

    static float Ease(float share) => share * share * (3 - 2 * share);

    Vector3 PointOf(SceneObject obj) => obj.World.Position + Vector3.UnitY * LookHeight;

    /// <summary>Whether the camera looks at what it follows. These may be two objects with the same position.</summary>
    bool IsOnFollowed =>
        LookAt == null || Vector3.DistanceSquared(LookAt.World.Position, Follow!.World.Position) < 0.01f;

    static Vector3 Direction(float yaw, float pitch)
    {
        var (sin, cos) = MathF.SinCos(yaw * Euler.ToRadians);
        var (down, flat) = MathF.SinCos(pitch * Euler.ToRadians);
        return new Vector3(sin * flat, -down, cos * flat);
    }

    static float Heading(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * Euler.ToDegrees;

    static float Elevation(Vector3 direction) =>
        MathF.Atan2(direction.Y, direction.Horizontal().Length()) * Euler.ToDegrees;

    float ClampPitch(float degrees) => Math.Clamp(degrees, Rings[2].Pitch, Rings[0].Pitch);

    /// <summary>The two rings that a pitch lies between, and its position between them from 0 (lower) to 1
    /// (upper).</summary>
    (OrbitRing upper, OrbitRing lower, float share) Between(float degrees)
    {
        var (upper, lower) = degrees > Rings[1].Pitch ? (Rings[0], Rings[1]) : (Rings[1], Rings[2]);
        return (upper, lower, Math.Clamp((degrees - lower.Pitch) / (upper.Pitch - lower.Pitch), 0, 1));
    }

    float DistanceAt(float degrees)
    {
        var (upper, lower, share) = Between(degrees);
        return lower.Distance + (upper.Distance - lower.Distance) * Ease(share);
    }
}
