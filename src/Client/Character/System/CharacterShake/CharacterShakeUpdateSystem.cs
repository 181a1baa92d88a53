using Engine.Character;
using Engine.Maths;
using Pexa.Common.Combat.Shake.Components;

namespace Pexa.Client.Character;

/// <summary>Shakes the visible bodies of characters. It only moves the drawn matrix, after all positions of the frame
/// are computed, so offsets don't accumulate.</summary>
[InGroup<PresentationGroup>]
[Before<PresentMeshesSystem>]
[RunsIn(WorldKind.Client)]
public sealed class CharacterShakeUpdateSystem : SystemBase
{
    Query _characters = null!;
    XorShift _random;

    protected override void OnCreate()
    {
        _characters = Query().All<ActualSkinData, LocalTransform, CharacterShakeComponent, KinematicCharacterBody>();
        Require<WorldContext>();
        Require<ShakePresetStorageSingleton>();
    }

    protected override void OnUpdate()
    {
        ref readonly var storage = ref World.Singleton<ShakePresetStorageSingleton>();
        ref readonly var context = ref World.Singleton<WorldContext>();
        foreach (var row in _characters)
        {
            ref readonly var shake = ref row.Get<CharacterShakeComponent>();
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (
                !shake.BeginTick.IsValid
                || shake.PresetID == 0
                || shake.BeginTick.IsNewerThan(context.CurrentTick)
                || !World.Has<LocalToWorld>(body)
            )
                continue;
            if (!storage.HasItem(shake.PresetID, out var index))
            {
                Log.Error(CameraShakes.Missing(shake.PresetID));
                continue;
            }
            ref readonly var preset = ref storage.GetPreset(index);
            var t =
                context.CurrentTick.TicksSince(shake.BeginTick) / (float)context.SimulationTickRate / preset.Duration;
            t = float.IsNaN(t) ? 1 : Math.Clamp(t, 0, 1);
            var directions = preset.ShakeDirections;
            if (preset.DisableYShakeIfGrounded && row.Get<KinematicCharacterBody>().IsGrounded)
                directions.Y = 0;
            if (_random.State == 0)
                _random = new XorShift(shake.BeginTick.Index << 12 | 1);
            World.Get<LocalToWorld>(body).Value.Translation += Offset(
                directions * preset.IntensityCurve.Evaluate(t),
                t,
                preset.Frequency,
                preset.DampingRatio
            );
        }
    }

    /// <summary>Returns random noise whose strength follows a fading cosine.</summary>
    Vector3 Offset(Vector3 strength, float t, float frequency, float damping)
    {
        var noise = new Vector3(_random.NextFloat(-1, 1), _random.NextFloat(-1, 1), _random.NextFloat(-1, 1));
        if (t is 0 or 1)
            return Vector3.Zero;
        var f = frequency.TruncToInt();
        return noise * strength * (MathF.Exp(-t * damping * f / MathF.Tau) * MathF.Cos((f - 0.5f) * MathF.PI * t));
    }
}
