using Engine.Cameras;
using Pexa.Common.Combat.Shake.Components;
using Pexa.Common.LevelManagement;

namespace Pexa.Client.Character;

/// <summary>Part of a character: how its camera shakes in this frame.</summary>
public struct CharacterCameraShakeParamComponent : IComponent
{
    public float Strength;
    public float Frequency;
}

/// <summary>Singleton with the strength of camera shakes that the player has chosen; 0 for none.</summary>
public struct CameraShakeIntensityComponent : IComponent
{
    public float Multiplier;
}

static class CameraShakes
{
    /// <summary>Returns how much of a shake has passed, from 0 to 1; null if none is going on. For a shake without
    /// length the result is NaN, which shakes nothing.</summary>
    public static float? Progress(NetworkTick begin, NetworkTick end, int preset, NetworkTick now) =>
        begin.IsValid && preset != 0 && !begin.IsNewerThan(now) && !now.IsNewerThan(end)
            ? now.TicksSince(begin) / (float)end.TicksSince(begin)
            : null;

    public static string Missing(int preset) => $"Cant find shake preset with id {preset}";
}

/// <summary>Evaluates the camera shake that the local player's character caused itself.</summary>
[InGroup<PresentationGroup>]
[Before<CharacterCameraShakeParamTransferSystem>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterCameraShakeParamUpdateSystem : SystemBase
{
    Query _own = null!;

    protected override void OnCreate()
    {
        _own = Query()
            .All<OwnedLocally, CharacterCameraShakeComponent, LocalTransform>()
            .All<CharacterCameraShakeParamComponent>();
        Require<WorldContext>();
        Require<SharedData>();
        Require<ShakePresetStorageSingleton>();
        Require<CameraShakeIntensityComponent>();
    }

    protected override void OnUpdate()
    {
        var multiplier = World.Singleton<CameraShakeIntensityComponent>().Multiplier;
        ref readonly var storage = ref World.Singleton<ShakePresetStorageSingleton>();
        var now = World.Singleton<WorldContext>().CurrentTick;
        foreach (var row in _own)
        {
            ref readonly var shake = ref row.Get<CharacterCameraShakeComponent>();
            ref var result = ref row.Get<CharacterCameraShakeParamComponent>();
            result = default;
            if (CameraShakes.Progress(shake.BeginTick, shake.EndTick, shake.ShakePresetID, now) is not { } progress)
                continue;
            if (!storage.HasItem(shake.ShakePresetID, out var index))
            {
                Log.Error(CameraShakes.Missing(shake.ShakePresetID));
                continue;
            }
            ref readonly var preset = ref storage.GetPreset(index);
            result.Strength = preset.IntensityCurve.Evaluate(progress) * multiplier;
            result.Frequency = preset.Frequency;
        }
    }
}

/// <summary>Shakes the camera by the nearest impulse in the level. This overrides the shake that the character caused
/// itself.</summary>
[InGroup<PresentationGroup>]
[After<CharacterCameraShakeParamUpdateSystem>]
[Before<CharacterCameraShakeParamTransferSystem>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterWorldImpulseCameraShakeUpdateSystem : SystemBase
{
    Query _own = null!,
        _impulses = null!;

    protected override void OnCreate()
    {
        _own = Query()
            .All<OwnedLocally, CharacterCameraShakeComponent, LocalTransform>()
            .All<CharacterCameraShakeParamComponent>();
        _impulses = World.Query<WorldImpulse, LocalTransform>();
        Require<WorldContext>();
        Require<ShakePresetStorageSingleton>();
        Require<CameraShakeIntensityComponent>();
    }

    protected override void OnUpdate()
    {
        var multiplier = World.Singleton<CameraShakeIntensityComponent>().Multiplier;
        ref readonly var storage = ref World.Singleton<ShakePresetStorageSingleton>();
        ref readonly var context = ref World.Singleton<WorldContext>();
        foreach (var row in _own)
        {
            if (!FindNearest(row.Get<LocalTransform>().Position, out var impulse, out var distance))
                continue;
            var now = context.CurrentTick;
            var share = CameraShakes.Progress(impulse.BeginTick, impulse.EndTick, impulse.ShakePresetID, now);
            if (share is not { } progress)
                continue;
            if (!storage.HasItem(impulse.ShakePresetID, out var index))
            {
                context.LogError(CameraShakes.Missing(impulse.ShakePresetID));
                continue;
            }
            ref readonly var preset = ref storage.GetPreset(index);
            if (impulse.Source == row.Entity && !preset.ImpulseAffectsAttacker)
                continue;
            var strength = preset.IntensityCurve.Evaluate(progress) * Reach(preset, distance);
            ref var result = ref row.Get<CharacterCameraShakeParamComponent>();
            result.Strength = strength * multiplier;
            result.Frequency = preset.Frequency;
        }
    }

    bool FindNearest(Vector3 position, out WorldImpulse nearest, out float squaredDistance)
    {
        nearest = default;
        squaredDistance = float.PositiveInfinity;
        foreach (var row in _impulses)
        {
            var distance = Vector3.DistanceSquared(position, row.Get<LocalTransform>().Position);
            if (distance < squaredDistance)
            {
                nearest = row.Get<WorldImpulse>();
                squaredDistance = distance;
            }
        }
        return squaredDistance < float.PositiveInfinity;
    }

    /// <summary>Returns how much of an impulse is felt at a distance, from 0 to 1.</summary>
    static float Reach(in ShakePresetBlob preset, float squaredDistance)
    {
        if (squaredDistance <= preset.WorldImpulseRadius * preset.WorldImpulseRadius)
            return 1;
        var beyond = (MathF.Sqrt(squaredDistance) - preset.WorldImpulseRadius) / preset.WorldImpulseDissipationDistance;
        return preset.WorldImpulseDissipationCurve.Evaluate(Math.Clamp(beyond, 0, 1));
    }
}

/// <summary>Copies the shake of the local player's character to the camera rig.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterCameraShakeParamTransferSystem : SystemBase
{
    OrbitRing[] _rings = [];
    Query _own = null!;

    protected override void OnCreate()
    {
        _own = Query().All<OwnedLocally, CharacterCameraShakeParamComponent>();
        _rings = World.FindSceneObject<OrbitCamera>()?.Rings ?? [];
        ResetCameraShake();
        Require<WorldContext>();
        Require<SharedData>();
        Require<ShakePresetStorageSingleton>();
    }

    protected override void OnUpdate()
    {
        ResetCameraShake();
        foreach (var row in _own)
        {
            ref readonly var shake = ref row.Get<CharacterCameraShakeParamComponent>();
            UpdateCameraShake(shake.Strength, shake.Frequency);
        }
    }

    public void ResetCameraShake() => UpdateCameraShake(0, 0);

    public void UpdateCameraShake(float strength, float frequency)
    {
        foreach (var ring in _rings)
        {
            ring.Noise.AmplitudeGain = strength;
            ring.Noise.FrequencyGain = frequency;
        }
    }
}
