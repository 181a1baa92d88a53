using System.Numerics;
using Engine.Character;
using Engine.Maths;
using Engine.Transforms;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Utils;
using Pexa.Utils.Extensions;

namespace Pexa.Common.Gameplay.Character.TargetSelection;

/// <summary>Where a character stands, looks and runs, and how well targets fit that.</summary>
public struct TargetView
{
    /// <summary>Where distances are measured from.</summary>
    public readonly Vector3 Origin;
    readonly TargetSelectionPresetSingleton.Preset preset;
    readonly Vector3 runForward,
        sector,
        cameraPosition,
        cameraForward,
        cameraUp,
        cameraRight,
        yawForward;
    readonly bool runs,
        isBot;

    // Once one candidate was inside, all that follow count as inside: presets are tuned to it.
    bool inSector,
        inView;

    public TargetView(
        in LocalTransform place,
        in GeneralInputComponent input,
        in CharacterControl control,
        bool isBot,
        in TargetSelectionPresetSingleton.Preset preset
    )
    {
        this.preset = preset;
        this.isBot = isBot;
        runs = input.Run;
        Origin = place.TransformPoint(preset.Offset);
        runForward = runs ? input.ProcessedRunDirection.Forward() : place.Forward;
        sector = runForward.Horizontal().NormalizeOrZero();
        cameraPosition = control.CameraPosition;
        var camera = Euler.Zxy(new Vector3(control.LookPitch, control.LookYaw, 0) * Euler.ToRadians);
        cameraForward = camera.Forward();
        cameraUp = Vector3.Transform(Vector3.UnitY, camera);
        cameraRight = Vector3.Transform(Vector3.UnitX, camera);
        yawForward = Euler.Yaw(control.LookYaw * Euler.ToRadians).Forward();
    }

    /// <summary>False also for a place that is no number.</summary>
    public readonly bool IsInRange(Vector3 focus) =>
        Vector3.DistanceSquared(Origin, focus) <= preset.TargetSelectionMaxRange * preset.TargetSelectionMaxRange;

    public float Score(Vector3 focus)
    {
        var away = focus - Origin;
        var look = (focus - cameraPosition).NormalizeOrZero();
        var flat = look.Horizontal();
        var sum =
            preset.DistanceWeight
            * (1 - away.LengthSquared() / (preset.TargetSelectionMaxRange * preset.TargetSelectionMaxRange));
        if (runs)
            sum += preset.InputAngleWeight * (1 - MathHelper.Angle(runForward, flat) / 180);
        sum += preset.CameraHorizontalAngleWeight * (1 - MathHelper.Angle(flat, yawForward) / 180);
        if (!isBot)
            sum +=
                preset.CameraVerticalAngleWeight
                * (
                    1
                    - MathF.Abs(MathHelper.Angle(Vector3.UnitY, look) - MathHelper.Angle(Vector3.UnitY, cameraForward))
                        / 180
                );
        if (MathF.Abs(cameraPosition.Y - focus.Y) > preset.AltitudeLimit)
            sum *= preset.MinAltitudeCoef;
        if (isBot)
            return sum;

        inSector |=
            !preset.UseSectorForAiming
            || Vector3.Dot(sector, away.Horizontal().NormalizeOrZero()) >= preset.SectorHalfDot;
        inView |=
            !preset.UseVisibilityForAiming
            || Closeness(look, cameraUp) >= preset.HorizontalCameraFovHalfDot
                && Closeness(look, cameraRight) >= preset.VerticalCameraFovHalfDot;
        return inSector && inView ? sum : 0;
    }

    /// <summary>Cosine of the angle from the camera's direction, seen along an axis.</summary>
    readonly float Closeness(Vector3 look, Vector3 axis) =>
        Vector3.Dot(MathU.ProjectOntoPlane(look, axis).NormalizeOrZero(), cameraForward);
}
