using System.Runtime.CompilerServices;
using Engine.Cameras;
using Engine.Maths;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.LocoStateMachine.Settings;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Camera;

/// <summary>Turns the camera towards the hero's target or attacker while the hero's state has a preset for
/// that.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CameraTargetRecenterSystem : SystemBase
{
    OrbitCamera? _freeLookCamera;
    CamerasList? _cameras;
    Query _own = null!;

    protected override void OnCreate()
    {
        _freeLookCamera = World.FindSceneObject<OrbitCamera>();
        _cameras = World.FindSceneObject<CamerasList>();
        _own = Query()
            .All<OwnedLocally, LocoStateMachineComponent, HitReactionComponent>()
            .All<HitmarkHolder, SelectedTarget, LocalTransform>();
        Require<WorldContext>();
    }

    protected override void OnUpdate()
    {
        if (_freeLookCamera == null || _cameras == null)
            return;
        var speed = SpeedOfTurn(out var center);
        if (speed != 0)
            Turn(center, speed * DeltaTime);
    }

    /// <summary>Returns the turning speed in degrees a second, and in <paramref name="center"/> the position of the
    /// hero around whom the camera turns.</summary>
    float SpeedOfTurn(out Vector3 center)
    {
        center = default;
        ref readonly var context = ref World.Singleton<WorldContext>();
        foreach (var row in _own)
        {
            ref readonly var machine = ref row.Get<LocoStateMachineComponent>();
            if (!machine.IsEnabled(LocoFeatureMask.CameraTargetRecenter))
                continue;
            ref readonly var preset = ref machine.Preset<CameraTargetRecenterPreset>(
                LocoFeatureMask.CameraTargetRecenter
            );
            if (Unsafe.IsNullRef(in preset))
            {
                Log.Error(
                    $"Preset for CameraTargetRecenter not found. CurrentState = {machine.CurrentState}  Feature = {(long)LocoFeatureMask.CameraTargetRecenter}"
                );
                continue;
            }
            var length = TimeExtensions.TicksByRate(preset.MaxRecenterDuration, context.SimulationTickRate);
            if (context.CurrentTick.TicksSince(machine.EntryTimeInState) >= length)
                continue;
            if (FindTarget(row, preset.RecenterType, context.CurrentTick) is not { } target)
                continue;
            center = row.Get<LocalTransform>().Position;
            var angle = TurnTo(_cameras!.Brain.Object.World.Rotation.Forward(), target - center, preset.SightZoneAngle);
            return angle * preset.RotationLerpMultiplier;
        }
        return 0;
    }

    Vector3? FindTarget(in Row row, RecenterType type, NetworkTick now)
    {
        if (type == RecenterType.ToTarget)
            return row.Get<SelectedTarget>() is { HasTarget: true } selected ? selected.Position : null;
        var end = row.Get<HitReactionComponent>().HitReactionFinishTick;
        return
            type == RecenterType.ToAttackerWhenHit
            && end.IsValid
            && !now.IsNewerThan(end)
            && World.TryGet(row.Get<HitmarkHolder>().Character, out LocalTransform attacker)
            ? attacker.Position
            : null;
    }

    /// <summary>Returns the degrees about the vertical axis from a view to a direction; 0 if the direction lies within
    /// the sight zone.</summary>
    public static float TurnTo(Vector3 view, Vector3 direction, float sightZoneAngle)
    {
        var angle = MathHelper.SignedAngle(view.Horizontal(), direction.NormalizeOrZero().Horizontal(), Vector3.UnitY);
        return MathF.Abs(angle) <= sightZoneAngle * 0.5f ? 0 : angle;
    }

    /// <summary>Moves the camera on a circle around <paramref name="center"/>.</summary>
    void Turn(Vector3 center, float degrees)
    {
        var offset = Vector3.Transform(_cameras!.Brain.Object.World.Position - center, Rotations.AboutUp(degrees));
        _freeLookCamera!.ForceCameraPosition(center + offset, Rotations.Look(-offset));
    }
}
