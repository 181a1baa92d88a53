using System.Numerics;
using Engine.Maths;
using Engine.Scenes;
using Engine.Transforms;

namespace Engine.Cameras;

/// <summary>One of the three rings that an <see cref="OrbitCamera"/> glides between.</summary>
public sealed class OrbitRing(float height, float radius)
{
    /// <summary>Above the middle of the circles.</summary>
    public float Height = height;
    public float Radius = radius;
    public CameraNoise Noise = new();

    /// <summary>Degrees above the horizon, as seen from the middle.</summary>
    public float Pitch => MathF.Atan2(Height, Radius) * Euler.ToDegrees;
    public float Distance => MathF.Sqrt(Height * Height + Radius * Radius);
}

/// <summary>Circles around what it follows, as a player steers it, and looks at something that may be something else.
/// It trails a little, looks a little ahead, goes wider when things are fast, and helps along when nobody steers it and
/// the way leads sideways.</summary>
public sealed class OrbitCamera : RigCamera
{
    /// <summary>Who is this far away all of a sudden did not walk there: the view starts anew behind them.</summary>
    const float Jump = 4;

    float yaw,
        pitch,
        steered,
        sinceSteered,
        speed,
        widening,
        drop,
        rise,
        parting;
    Vector3 center,
        behind,
        velocity,
        ahead,
        aim,
        last;
    SceneObject? aimedAt;
    float turnLeft;

    /// <summary>Top, middle and bottom.</summary>
    public OrbitRing[] Rings = [new(4.2f, 2.7f), new(1.25f, 4.7f), new(-0.45f, 2.8f)];

    /// <summary>Above the place of an object: the point that the camera circles around, and the one that it looks at and that
    /// nothing may hide.</summary>
    public float OrbitHeight = 0.8f,
        LookHeight = 1.35f;

    /// <summary>Damping times in seconds of the way along the ground and up, and the most that the camera stays
    /// behind.</summary>
    public float TrailTime = 0.26f,
        LiftTime = 0.42f,
        LongestTrail = 1.1f;

    /// <summary>Who falls faster than this is not followed down, for so many metres.</summary>
    public float FallSpeed = 15,
        LongestFall = 7;

    /// <summary>The fastest that the camera moves by itself, in metres a second. A hand that turns it may be faster, and so is a
    /// cut.</summary>
    public float TopSpeed = 11.5f;

    /// <summary>Metres behind its place from which on it hurries all the same.</summary>
    public float FarthestBack = 3.5f;

    /// <summary>How far below the <see cref="RigCamera.Brink"/> it looks after somebody.</summary>
    public float DeepestLook = 1.5f;

    /// <summary>Seconds by which the view leads, and the most it does.</summary>
    public float LookAheadTime = 0.1f,
        LongestLookAhead = 0.9f;

    /// <summary>From the first speed on the view widens, up to the second; by so many degrees and this share of the
    /// distance.</summary>
    public float CalmSpeed = 6,
        WildSpeed = 15,
        WideAngle = 9,
        WideDistance = 0.16f;

    /// <summary>Seconds without a hand on it, after which it turns by itself, and how fast: degrees a second at full
    /// speed straight to the side.</summary>
    public float HelpDelay = 1.2f,
        HelpSpeed = 55;

    /// <summary>How far above somebody else the camera goes to see them from a deep place.</summary>
    public float OverEdge = 2.5f;

    /// <summary>Where the view settles in the end.</summary>
    public float RestPitch = 15;

    public float Yaw => yaw;
    public float Pitch => pitch;

    /// <summary>Seconds since a hand last turned it.</summary>
    public float SinceSteered => sinceSteered;

    /// <summary>Goes round by as much as lies between the place and where the camera is. The distance stays its own.</summary>
    public override void ForceCameraPosition(Vector3 position, Quaternion rotation)
    {
        if (Follow == null)
            return;
        var middle = Follow.World.Position + Vector3.UnitY * OrbitHeight;
        var to = position - middle;
        var from = PreviousStateIsValid ? State.CorrectedPosition - middle : -Direction(yaw, pitch);
        yaw = Rotations.Positive(yaw + Heading(to) - Heading(from));
        pitch = ClampPitch(pitch + Elevation(to) - Elevation(from));

        static float Heading(Vector3 way) => MathF.Atan2(-way.X, -way.Z) * Euler.ToDegrees;
        static float Elevation(Vector3 way) => MathF.Atan2(way.Y, way.Horizontal().Length()) * Euler.ToDegrees;
    }

    /// <summary>Takes the resting view, however often it is asked within a frame.</summary>
    public override void GoBehind(in LocalTransform place)
    {
        yaw = Rotations.Positive(place.Rotation.Yaw());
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
                state.RawPosition = center - behind - Direction(yaw, pitch + drop) * distance;
                state.LookAt = PointOf(LookAt ?? Follow);
                // Who fell looks back at somebody up there: over the edge, not through the ground.
                var below = StandsStill && !IsOnFollowed ? state.LookAt.Value.Y + OverEdge - state.RawPosition.Y : 0;
                rise += Damping.Damp(Math.Max(0, below) - rise, 0.5f, delta);
                state.RawPosition.Y += rise;
                break;
            case CameraStage.Aim:
                KeepToTopSpeed(ref state, delta);
                state.RawOrientation = Rotations.Look(
                    AimPoint(state, delta) - state.CorrectedPosition,
                    state.RawOrientation
                );
                state.Lens.FieldOfView += widening * WideAngle;
                break;
            case CameraStage.Noise:
                var (upper, lower, share) = Between(pitch);
                (share < 0.5f ? lower : upper).Noise.Apply(ref state, delta);
                break;
        }
    }

    void Track(Vector3 target, float delta)
    {
        var moved = target - center;
        center = target;
        if (!PreviousStateIsValid || moved.LengthSquared() > Jump * Jump)
        {
            PreviousStateIsValid = false;
            yaw = Follow!.World.Rotation.Yaw();
            pitch = RestPitch;
            behind = velocity = ahead = default;
            widening = speed = drop = rise = parting = 0;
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
        if (behind.Horizontal().Length() is var trail && trail > LongestTrail)
            (behind.X, behind.Z) = (behind.X * LongestTrail / trail, behind.Z * LongestTrail / trail);
        // Who falls deep is watched from above, and fetched once they land.
        behind.Y =
            velocity.Y < -FallSpeed
                ? Math.Max(behind.Y + moved.Y, -LongestFall)
                : Math.Min(
                    Damping.Trail(behind.Y, moved.Y, LiftTime * (1 - Math.Min(0, behind.Y) * 0.2f), delta),
                    LongestTrail
                );
        // Who is lost is followed no farther.
        parting += Damping.Damp((Brink == null ? 0 : 1) - parting, 0.5f, delta);
        behind = Vector3.Lerp(behind, left, parting);
        if (Brink is { } ground)
            behind.Y = Math.Min(behind.Y, center.Y - OrbitHeight - ground);

        velocity += Damping.Damp(moved / delta - velocity, 0.25f, delta);
        speed = velocity.Horizontal().Length();
        var lead = velocity.Horizontal() * LookAheadTime;
        if (lead.Length() is var length && length > LongestLookAhead)
            lead *= LongestLookAhead / length;
        ahead += Damping.Damp(lead - ahead, 0.8f, delta);
        var wild = Math.Clamp((velocity.Length() - CalmSpeed) / (WildSpeed - CalmSpeed), 0, 1);
        widening += Damping.Damp(wild - widening, 1.2f, delta);
        // A long fall is seen from higher up, so that the ground shows before it is there.
        drop += Damping.Damp(Math.Clamp((-velocity.Y - 9) * 1.5f, 0, 16) - drop, 0.9f, delta);
    }

    void Turn(ref CameraState state, float delta)
    {
        var before = yaw;
        var (right, up) = (0f, 0f);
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
        sinceSteered = steered > 0 ? 0 : sinceSteered + delta;
        yaw += right;
        pitch = ClampPitch(pitch - up);
        if (sinceSteered > HelpDelay && speed > 1 && IsOnFollowed)
        {
            var ease = Math.Min(1, sinceSteered - HelpDelay);
            var side = Vector3.Dot(velocity, Direction(yaw + 90, 0));
            yaw += side / CalmSpeed * HelpSpeed * ease * delta;
            pitch += Damping.Damp(RestPitch - pitch, 5, delta) * ease;
        }
        yaw = Rotations.Positive(yaw);
        state.PositionDampingBypass = new Vector3(0, yaw - before, 0);
    }

    /// <summary>Whoever is hurled away gets ahead of the camera for a moment, and what stands in its way pushes it aside without a
    /// jerk.</summary>
    void KeepToTopSpeed(ref CameraState state, float delta)
    {
        var way = state.CorrectedPosition - last;
        var length = way.Length();
        var catchUp = Math.Max(0, length - FarthestBack) * 4;
        var longest = (TopSpeed + catchUp) * delta + steered * Euler.ToRadians * DistanceAt(pitch);
        if (PreviousStateIsValid && length > longest)
            state.PositionCorrection -= way * (1 - longest / length);
        last = state.CorrectedPosition;
    }

    /// <summary>A new thing to look at is reached by a swing of the view.</summary>
    Vector3 AimPoint(in CameraState state, float delta)
    {
        var wanted = state.LookAt!.Value;
        if (Brink is { } ground && !StandsStill)
            wanted.Y = Math.Max(wanted.Y, ground - DeepestLook);
        // Close up, the same lead would push the hero out of the picture.
        if (IsOnFollowed)
            wanted += ahead * Math.Min(1, Vector3.Distance(wanted, state.CorrectedPosition) / Rings[1].Distance);
        if (!PreviousStateIsValid)
            turnLeft = 0;
        else if (aimedAt != LookAt || (wanted - aim).LengthSquared() > Jump * Jump)
            turnLeft = 0.6f;
        aimedAt = LookAt;
        aim = turnLeft <= 0 ? wanted : aim + Damping.Damp(wanted - aim, turnLeft, delta);
        turnLeft -= delta * 0.5f;
        return aim;
    }

    Vector3 PointOf(SceneObject thing) => thing.World.Position + Vector3.UnitY * LookHeight;

    /// <summary>Whether it looks at what it follows, which may be two objects at one place.</summary>
    bool IsOnFollowed =>
        LookAt == null || Vector3.DistanceSquared(LookAt.World.Position, Follow!.World.Position) < 0.01f;

    static Vector3 Direction(float yaw, float pitch)
    {
        var (sin, cos) = MathF.SinCos(yaw * Euler.ToRadians);
        var (down, flat) = MathF.SinCos(pitch * Euler.ToRadians);
        return new Vector3(sin * flat, -down, cos * flat);
    }

    float ClampPitch(float degrees) => Math.Clamp(degrees, Rings[2].Pitch, Rings[0].Pitch);

    (OrbitRing upper, OrbitRing lower, float share) Between(float degrees)
    {
        var (upper, lower) = degrees > Rings[1].Pitch ? (Rings[0], Rings[1]) : (Rings[1], Rings[2]);
        return (upper, lower, Math.Clamp((degrees - lower.Pitch) / (upper.Pitch - lower.Pitch), 0, 1));
    }

    float DistanceAt(float degrees)
    {
        var (upper, lower, share) = Between(degrees);
        share = share * share * (3 - 2 * share);
        return lower.Distance + (upper.Distance - lower.Distance) * share;
    }
}
