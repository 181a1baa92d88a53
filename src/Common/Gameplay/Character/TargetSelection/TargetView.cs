using Engine.Character;
using Pexa.Utils;

namespace Pexa.Common.Gameplay.Character.TargetSelection;

/// <summary>A character's position, view and run direction, by which it scores targets.</summary>
public struct TargetView
{
    /// <summary>Cosine of the angle up to which a target still lies where the stick points.</summary>
    const float Ahead = 0.8f;

    /// <summary>Cosine of the angle from which on a target lies behind the character.</summary>
    const float Behind = -0.17f;

    /// <summary>Distance up to which two characters touch.</summary>
    const float Touch = 0.9f;

    /// <summary>Point from which distances are measured.</summary>
    public readonly Vector3 Origin;
    readonly TargetSelectionPresetSingleton.Preset _preset;
    readonly Vector3 _position,
        _runForward,
        _sector,
        _cameraPosition,
        _cameraForward,
        _cameraUp,
        _cameraRight,
        _yawForward;
    readonly bool _runs,
        _isBot;

    // Once one candidate was inside the sector or the view, all later ones count as inside too: the presets are tuned
    // to this.
    bool _inSector,
        _inView;

    public TargetView(
        in LocalTransform transform,
        in GeneralInputComponent input,
        in CharacterControl control,
        bool isBot,
        in TargetSelectionPresetSingleton.Preset preset
    )
    {
        _preset = preset;
        _isBot = isBot;
        _runs = input.Run;
        _position = transform.Position;
        Origin = transform.TransformPoint(preset.Offset);
        _runForward = _runs ? input.ProcessedRunDirection.Forward() : transform.Forward;
        _sector = _runForward.Horizontal().NormalizeOrZero();
        _cameraPosition = control.CameraPosition;
        var camera = Euler.Zxy(new Vector3(control.LookPitch, control.LookYaw, 0) * Euler.ToRadians);
        _cameraForward = camera.Forward();
        _cameraUp = Vector3.Transform(Vector3.UnitY, camera);
        _cameraRight = Vector3.Transform(Vector3.UnitX, camera);
        _yawForward = Euler.Yaw(control.LookYaw * Euler.ToRadians).Forward();
    }

    /// <summary>Whether a target is near enough; false also if its coordinates are NaN.</summary>
    /// <param name="rise">How much higher than the character it stands.</param>
    public readonly bool IsInRange(Vector3 focus, float rise)
    {
        var way = focus - Origin;
        var climb = MathF.Max(0, rise) * _preset.ClimbWeight;
        return MathF.Max(way.LengthSquared(), way.Horizontal().LengthSquared() + climb * climb)
            <= _preset.TargetSelectionMaxRange * _preset.TargetSelectionMaxRange;
    }

    /// <summary>Whether the stick rests, or points roughly to a point.</summary>
    public readonly bool MayMean(Vector3 focus) => !_runs || IsAhead(focus);

    /// <summary>Whether a point lies roughly where the stick points, or where the character looks while it
    /// rests.</summary>
    public readonly bool IsAhead(Vector3 focus) =>
        Vector3.Dot(_sector, (focus - _position).Horizontal().NormalizeOrZero()) > Ahead;

    public float Score(Vector3 focus)
    {
        var toFocus = focus - Origin;
        var viewDirection = (focus - _cameraPosition).NormalizeOrZero();
        var flat = viewDirection.Horizontal();
        var sum =
            _preset.DistanceWeight
            * (1 - toFocus.LengthSquared() / (_preset.TargetSelectionMaxRange * _preset.TargetSelectionMaxRange));
        if (_runs)
            sum += _preset.InputAngleWeight * (1 - MathHelper.Angle(_runForward, flat) / 180);
        sum += _preset.CameraHorizontalAngleWeight * (1 - MathHelper.Angle(flat, _yawForward) / 180);
        if (!_isBot)
            sum +=
                _preset.CameraVerticalAngleWeight
                * (
                    1
                    - MathF.Abs(
                        MathHelper.Angle(Vector3.UnitY, viewDirection) - MathHelper.Angle(Vector3.UnitY, _cameraForward)
                    ) / 180
                );
        if (MathF.Abs(_cameraPosition.Y - focus.Y) > _preset.AltitudeLimit)
            sum *= _preset.MinAltitudeCoef;
        if (_isBot)
            return sum;

        if (_preset.UseSectorForAiming && RunsAwayFrom(focus))
            return 0;
        _inSector |=
            !_preset.UseSectorForAiming
            || Vector3.Dot(_sector, toFocus.Horizontal().NormalizeOrZero()) >= _preset.SectorHalfDot;
        _inView |=
            !_preset.UseVisibilityForAiming
            || Closeness(viewDirection, _cameraUp) >= _preset.HorizontalCameraFovHalfDot
                && Closeness(viewDirection, _cameraRight) >= _preset.VerticalCameraFovHalfDot;
        return _inSector && _inView ? sum : 0;
    }

    readonly bool RunsAwayFrom(Vector3 focus)
    {
        var way = (focus - _position).Horizontal();
        return _runs && way.Length() > Touch && Vector3.Dot(_sector, way.NormalizeOrZero()) < Behind;
    }

    /// <summary>Returns the cosine of the angle between a direction and the camera's, after projecting the direction
    /// along an axis.</summary>
    readonly float Closeness(Vector3 viewDirection, Vector3 axis) =>
        Vector3.Dot(MathU.ProjectOntoPlane(viewDirection, axis).NormalizeOrZero(), _cameraForward);
}
